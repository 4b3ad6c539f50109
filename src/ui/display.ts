/** No screen uses this file yet. What screens are drawn with is in `theme.ts`. */

import { lookUp } from '@/app/backend/looseValues';

/**
 * `as const` gives each colour its literal type and makes it read-only for the compiler; nothing
 * is frozen at run time. `status.success` repeats `green.primary` and `status.warning` repeats
 * `gold.primary` as separate strings, so a change to one has to be made in the other too if they
 * are to stay alike.
 */
export const QUIBO_THEME = {
  green: { primary: '#006039', light: '#008752', dark: '#004D2E', surface: '#E8F5E9', muted: '#A5D6A7' },
  gold: { primary: '#C5A572', light: '#D4B896', dark: '#B4975A', surface: '#FDF6E3', muted: '#E6D5B8' },
  neutral: { white: '#FFFFFF', black: '#1A1A1A', gray: '#64748B', lightGray: '#F1F5F9' },
  status: { success: '#006039', warning: '#C5A572', error: '#B91C1C', info: '#0369A1' },
} as const;

/**
 * Derives a whole shadow from how far it falls: the blur is twice the offset, and Android's
 * `elevation` takes the same number as the offset. `raised(4, 0.08)` gives an offset of 4, a
 * radius of 8 and an elevation of 4.
 */
const raised = (down: number, opacity: number) => ({
  shadowColor: '#000',
  shadowOffset: { width: 0, height: down },
  shadowRadius: down * 2,
  shadowOpacity: opacity,
  elevation: down,
});

/**
 * The shadows are computed while the module loads, so `raised`, being a `const`, has to stand
 * above this.
 */
export const DESIGN_TOKENS = {
  radius: { sm: 12, md: 16, lg: 20 },
  spacing: { xs: 8, sm: 12, md: 16, lg: 20, xl: 24 },
  typography: { xs: 11, sm: 12, base: 14, lg: 16, xl: 20, '2xl': 24, '3xl': 28 },
  shadows: { sm: raised(2, 0.05), md: raised(4, 0.08), lg: raised(6, 0.12) },
} as const;

/** One colour for each kind of figure, in charts and summaries. */
export const METRIC_COLORS = {
  revenue: '#10B981',
  profit: '#059669',
  expense: '#EF4444',
  cashflow: '#3B82F6',
  orders: '#3B82F6',
  leads: '#8B5CF6',
  customers: '#06B6D4',
  conversion: '#10B981',
  stock: '#14B8A6',
  pending: '#F59E0B',
  completed: '#059669',
  inProgress: '#3B82F6',
  overdue: '#DC2626',
  warning: '#F59E0B',
  success: '#10B981',
  info: '#0EA5E9',
  present: '#10B981',
  absent: '#EF4444',
  onLeave: '#F59E0B',
  taskDue: '#F59E0B',
} as const;

/** Names of the Ionicons set and their like in the Material Community set. */
const ICON_NAME_MAP: Readonly<Record<string, string>> = {
  location: 'map-marker',
  'location-outline': 'map-marker-outline',
  navigate: 'navigation',
  'navigate-outline': 'navigation-variant-outline',
  'person-add': 'account-plus',
  'person-add-outline': 'account-plus-outline',
  people: 'account-group',
  'people-outline': 'account-group-outline',
  scan: 'qrcode-scan',
  'add-circle': 'plus-circle',
  'add-circle-outline': 'plus-circle-outline',
  card: 'credit-card',
  'card-outline': 'credit-card-outline',
  document: 'file-document',
  'document-outline': 'file-document-outline',
  'document-text-outline': 'file-document-outline',
  'receipt-outline': 'receipt',
  mail: 'email',
  'mail-outline': 'email-outline',
  'call-outline': 'phone-outline',
  'bar-chart': 'chart-bar',
  'bar-chart-outline': 'chart-bar',
  'stats-chart': 'chart-line',
  'stats-chart-outline': 'chart-line',
  analytics: 'chart-line',
  'analytics-outline': 'chart-line-variant',
  'trending-up-outline': 'trending-up',
  'speedometer-outline': 'speedometer',
  'podium-outline': 'podium-gold',
  hourglass: 'timer-sand',
  'hourglass-outline': 'timer-sand-outline',
  time: 'clock-outline',
  'time-outline': 'clock-outline',
  'cash-outline': 'cash',
  'calculator-outline': 'calculator',
  'wallet-outline': 'wallet-outline',
  'checkbox-outline': 'checkbox-marked-outline',
  'checkmark-done-outline': 'check-all',
  'checkmark-done-circle': 'check-all',
  'checkmark-done-circle-outline': 'check-all',
  'checkmark-circle': 'check-circle',
  'checkmark-circle-outline': 'check-circle-outline',
  'notifications-outline': 'bell-outline',
  'alert-circle-outline': 'alert-circle-outline',
  'warning-outline': 'alert-outline',
  'lock-closed-outline': 'lock-outline',
  'cart-outline': 'cart-outline',
  'arrow-up-circle-outline': 'arrow-up-circle-outline',
  'flash-outline': 'flash',
  flash: 'flash',
  'star-outline': 'star-outline',
  bulb: 'lightbulb-on',
  'bulb-outline': 'lightbulb-on-outline',
  'finger-print': 'fingerprint',
  list: 'format-list-bulleted',
  'list-outline': 'format-list-bulleted',
};

/**
 * An empty, null or missing name gives `fallback`, which is not translated itself and so has to be
 * a Material Community name already. A name without an entry passes through unchanged: 'people'
 * becomes 'account-group', while 'chevron-back' stays as it is.
 */
export const safeIconName = (name?: string | null, fallback = 'flash'): string =>
  name ? (lookUp(ICON_NAME_MAP, name) ?? name) : fallback;

/**
 * Reads the device's clock at the moment of the call, so text already on the screen changes only
 * when this is called again.
 */
export function getGreeting(): string {
  const hour = new Date().getHours();
  // Only the hour counts: 11:59 is still morning, and so is everything from midnight on.
  if (hour < 12) return 'Good Morning';
  // 16:59 has the hour 16 and is afternoon; 17:00 is evening.
  return hour < 17 ? 'Good Afternoon' : 'Good Evening';
}

/** Colours of a guided procedure's material, by its kind. */
const SOP_COLORS: Readonly<Record<string, readonly [color: string, background: string]>> = {
  pdf: ['#DC2626', '#FEE2E2'],
  video: ['#7C3AED', '#EDE9FE'],
  checklist: ['#16A34A', '#DCFCE7'],
};
/**
 * In the same order as the pairs above, colour first and background second, because the two
 * functions below read by position.
 */
const OTHER_SOP = ['#0891B2', '#CFFAFE'] as const;

/**
 * The kind has to match a key exactly, capitals included: 'pdf' gives '#DC2626', but 'PDF' falls
 * to `OTHER_SOP` and gives '#0891B2'.
 */
export const getSOPColor = (kind: string): string => (SOP_COLORS[kind] ?? OTHER_SOP)[0];
/**
 * Falls back in the same way as `getSOPColor`, so both colours for a kind come from one pair.
 */
export const getSOPBgColor = (kind: string): string => (SOP_COLORS[kind] ?? OTHER_SOP)[1];
