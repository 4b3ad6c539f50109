/** The dark look of the sign-in forms. It shares nothing with the signed-in app's theme. */
const colors = {
  primary: {
    50: '#f5f3ff',
    100: '#ede9fe',
    200: '#ddd6fe',
    300: '#c4b5fd',
    400: '#a78bfa',
    500: '#8b5cf6',
    600: '#7c3aed',
    700: '#6d28d9',
    800: '#5b21b6',
    900: '#4c1d95',
  },
  slate: {
    50: '#f8fafc',
    100: '#f1f5f9',
    200: '#e2e8f0',
    300: '#cbd5e1',
    400: '#94a3b8',
    500: '#64748b',
    600: '#475569',
    700: '#334155',
    800: '#1e293b',
    900: '#0f172a',
    950: '#020617',
  },
  success: { light: '#10b981', DEFAULT: '#059669', dark: '#047857' },
  error: { light: '#f87171', DEFAULT: '#ef4444', dark: '#dc2626' },
  warning: { light: '#fbbf24', DEFAULT: '#f59e0b', dark: '#d97706' },
  info: { light: '#60a5fa', DEFAULT: '#3b82f6', dark: '#2563eb' },
  dark: { bg: '#0f172a', surface: '#1e293b', elevated: '#334155', border: '#475569' },
  text: { primary: '#f8fafc', secondary: '#cbd5e1', tertiary: '#94a3b8', disabled: '#64748b' },
} as const;

const spacing = {
  0: 0,
  1: 4,
  2: 8,
  3: 12,
  4: 16,
  5: 20,
  6: 24,
  8: 32,
  10: 40,
  12: 48,
  16: 64,
  20: 80,
  24: 96,
} as const;

const borderRadius = { none: 0, sm: 6, md: 10, lg: 14, xl: 18, xxl: 24, full: 9999 } as const;

const faces = {
  '400': { fontFamily: 'Roboto', fontWeight: '400' },
  '600': { fontFamily: 'Roboto-Medium', fontWeight: '600' },
  '700': { fontFamily: 'Roboto-Bold', fontWeight: '700' },
} as const;
const type = (fontSize: number, weight: keyof typeof faces, lineHeight: number, letterSpacing: number) => ({
  fontSize,
  ...faces[weight],
  lineHeight,
  letterSpacing,
});

const typography = {
  display: {
    large: type(40, '700', 48, -0.5),
    medium: type(32, '700', 40, -0.3),
    small: type(28, '600', 36, -0.2),
  },
  heading: {
    h1: type(24, '700', 32, -0.2),
    h2: type(20, '600', 28, -0.1),
    h3: type(18, '600', 24, 0),
    h4: type(16, '600', 22, 0),
  },
  body: { large: type(16, '400', 24, 0), medium: type(14, '400', 20, 0), small: type(12, '400', 18, 0) },
  label: {
    large: type(14, '600', 20, 0.1),
    medium: type(12, '600', 16, 0.1),
    small: type(10, '600', 14, 0.2),
  },
  button: { large: type(16, '600', 24, 0), medium: type(14, '600', 20, 0), small: type(12, '600', 16, 0) },
} as const;

const raised = (down: number, shadowOpacity: number, shadowRadius: number, elevation: number) => ({
  shadowColor: '#000',
  shadowOffset: { width: 0, height: down },
  shadowOpacity,
  shadowRadius,
  elevation,
});

const shadows = {
  none: { ...raised(0, 0, 0, 0), shadowColor: 'transparent' },
  sm: raised(1, 0.08, 3, 2),
  md: raised(2, 0.12, 6, 4),
  lg: raised(4, 0.16, 12, 8),
  xl: raised(8, 0.2, 24, 12),
} as const;

const animation = {
  duration: { fast: 150, normal: 250, slow: 350 },
  easing: {
    linear: 'linear',
    ease: 'ease',
    easeIn: 'ease-in',
    easeOut: 'ease-out',
    easeInOut: 'ease-in-out',
  },
} as const;

export const legacyTheme = { colors, spacing, borderRadius, typography, shadows, animation } as const;
