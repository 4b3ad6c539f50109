/** The look of the app: one set of tokens that every screen and the component kit draw from. */
const brand = { primary: '#16A34A', primaryDark: '#15803D', primarySoft: '#DCFCE7' } as const;
/** Where the header's gradient ends, and the ground of every screen. */
export const QUIBO_GREEN_BOTTOM = '#06301E';
const executive = { accent: '#7C3AED' } as const;
/**
 * The last two digits of `overlay` are its opacity: 0x99 is 153 of 255, black at 60 per cent.
 */
const neutral = {
  white: '#FFFFFF',
  black: '#000000',
  surface: '#F8FAFC',
  card: '#F1F5F9',
  border: '#E2E8F0',
  overlay: '#00000099',
} as const;
const text = {
  primary: '#0B1220',
  secondary: '#475569',
  muted: '#94A3B8',
  tertiary: '#94A3B8',
  disabled: '#CBD5E1',
  inverse: '#FFFFFF',
} as const;
/**
 * These are literals of their own: `success` equals `brand.primary` today, but a change to `brand`
 * does not reach it.
 */
const semantic = {
  success: '#16A34A',
  warning: '#D97706',
  danger: '#DC2626',
  info: '#2563EB',
  successSoft: '#DCFCE7',
  warningSoft: '#FEF3C7',
  dangerSoft: '#FEE2E2',
  infoSoft: '#DBEAFE',
} as const;

/**
 * Numbers and words under `primary` name the same shades, so 500 and `main` move together when
 * `brand` changes.
 */
export const colors = {
  brand,
  executive,
  neutral,
  text,
  semantic,
  background: { primary: neutral.white, secondary: neutral.surface, tertiary: neutral.card },
  border: { light: neutral.border, default: neutral.border },
  primary: {
    50: brand.primarySoft,
    light: brand.primarySoft,
    500: brand.primary,
    main: brand.primary,
    600: brand.primaryDark,
    dark: brand.primaryDark,
  },
} as const;

const fontFamily = { primary: 'Inter' } as const;
export const fontWeight = { regular: '400', medium: '500', semibold: '600', bold: '700' } as const;
export const fontSize = { xs: 12, sm: 14, base: 16, lg: 18, xl: 20, xxl: 24, display: 28 } as const;
/**
 * Shares its keys with `fontSize`: text of `base` 16 goes with a line of `base` 22. The styles in
 * `typography` write their numbers out and do not follow either table.
 */
const lineHeight = { xs: 16, sm: 18, base: 22, lg: 24, xl: 28, xxl: 32, display: 36 } as const;

/**
 * Comes out as '400' | '500' | '600' | '700', so a weight outside `fontWeight` fails to compile.
 */
type Weight = (typeof fontWeight)[keyof typeof fontWeight];
const type = (size: number, weight: Weight, line: number) => ({
  fontSize: size,
  fontWeight: weight,
  lineHeight: line,
});

/**
 * `body` is a style and a group at once: its own fields equal `body.medium`, with the sizes beside
 * them. The headings count downwards, so `h1` equals `large` and `h3` equals `small`.
 */
const typography = {
  size: fontSize,
  weight: fontWeight,
  body: {
    ...type(16, '400', 22),
    small: type(14, '400', 18),
    medium: type(16, '400', 22),
    large: type(18, '400', 24),
  },
  heading: {
    small: type(18, '600', 24),
    medium: type(20, '600', 28),
    large: type(24, '600', 32),
    h1: type(24, '600', 32),
    h2: type(20, '600', 28),
    h3: type(18, '600', 24),
  },
  label: { small: type(12, '500', 16), medium: type(14, '500', 18), large: type(16, '500', 22) },
  display: { small: type(28, '600', 36), medium: type(32, '600', 40), large: type(36, '700', 44) },
} as const;

/**
 * Names only; the numbered steps join them in `theme.spacing`, where `md` and 4 both give 16.
 */
export const spacing = { xxs: 4, xs: 8, sm: 12, md: 16, lg: 20, xl: 24, xxl: 32, huge: 40 } as const;

/** Steps of four points, by number. */
const steps = {
  0: 0,
  1: 4,
  2: 8,
  3: 12,
  4: 16,
  5: 20,
  6: 24,
  7: 28,
  8: 32,
  9: 36,
  10: 40,
  11: 44,
  12: 48,
  13: 52,
  14: 56,
  15: 60,
  16: 64,
  17: 68,
  18: 72,
  19: 76,
  20: 80,
} as const;

export const radius = { sm: 8, md: 12, lg: 16, xl: 20 } as const;
/**
 * `full` is far more than half the side of an ordinary box, which rounds its ends completely.
 */
const borderRadius = { none: 0, base: 8, ...radius, full: 9999 } as const;

/**
 * iOS draws the shadow fields and Android uses `elevation`, so both have to be set for one look.
 * `middle`, for example, is black at 6 per cent, blurred by 12 and moved down by 2, with elevation
 * 2.
 */
const raised = (opacity: number, blur: number, down: number, elevation: number) => ({
  shadowColor: '#000',
  shadowOpacity: opacity,
  shadowRadius: blur,
  shadowOffset: { width: 0, height: down },
  elevation,
});
const low = raised(0.04, 8, 2, 1);
const middle = raised(0.06, 12, 2, 2);
const high = raised(0.1, 20, 4, 4);
/**
 * Names for a use and names for a size point at the same three objects, so a change to `low` shows
 * in `button` and `sm` alike.
 */
const shadow = { card: middle, md: middle, modal: high, lg: high, button: low, sm: low } as const;

const button = {
  height: { sm: 36, md: 44, lg: 48 },
  radius: 12,
  fontSize: { sm: 14, md: 16, lg: 16 },
  fontWeight: '600',
  paddingHorizontal: { sm: 16, md: 20, lg: 24 },
} as const;
const card = {
  radius: 12,
  padding: 16,
  gap: 12,
  borderWidth: 1,
  borderColor: neutral.border,
} as const;
export const input = {
  height: 48,
  radius: 12,
  paddingHorizontal: 16,
  fontSize: 16,
  borderWidth: 1,
  borderColor: neutral.border,
  focusedBorderColor: brand.primary,
} as const;
const screen = { padding: 16, gap: 16, background: neutral.surface } as const;
const badge = {
  paddingHorizontal: 8,
  paddingVertical: 4,
  radius: 8,
  fontSize: 12,
  fontWeight: '500',
} as const;

/**
 * Every status has its strong colour under its own name and the soft ground under that name with
 * `Bg`; a new status needs both.
 */
const statusColors = {
  approved: '#16A34A',
  approvedBg: '#DCFCE7',
  pending: '#D97706',
  pendingBg: '#FEF3C7',
  rejected: '#DC2626',
  rejectedBg: '#FEE2E2',
  overdue: '#DC2626',
  overdueBg: '#FEE2E2',
  draft: '#94A3B8',
  draftBg: '#F1F5F9',
} as const;

/**
 * Tabs differ in their primary colour alone; the grounds are the same for all.
 */
const intent = (primaryColor: string) => ({
  primaryColor,
  backgroundColor: neutral.surface,
  cardColor: neutral.white,
});
const tabIntent = {
  home: intent(brand.primary),
  operations: intent(brand.primary),
  finance: intent(brand.primaryDark),
  inbox: intent(brand.primary),
  profile: intent(brand.primary),
} as const;

/**
 * The words of `spacing` and the numbers of `steps` cannot collide, so neither overwrites the
 * other. `shadow` and `shadows` are one object under two names.
 */
export const theme = {
  colors,
  fontFamily,
  fontSize,
  fontWeight,
  lineHeight,
  typography,
  spacing: { ...spacing, ...steps },
  radius,
  borderRadius,
  shadow,
  shadows: shadow,
  button,
  card,
  input,
  screen,
  badge,
  statusColors,
  tabIntent,
} as const;
