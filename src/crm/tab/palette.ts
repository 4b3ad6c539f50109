/**
 * Holds the CRM tab's colours and pairs a tint with its soft background by building the key from
 * the tint's name: 'blue' gives #2563EB on #DBEAFE.
 */
export const CRM_PALETTE = {
  page: '#F4F7F5',
  card: '#FFFFFF',
  border: '#EDF1EE',
  ink: '#0F172A',
  inkSoft: '#64748B',
  inkFaint: '#94A3B8',
  green: '#16A34A',
  greenDark: '#15803D',
  greenSoft: '#DCFCE7',
  blue: '#2563EB',
  blueSoft: '#DBEAFE',
  orange: '#EA580C',
  orangeSoft: '#FFEDD5',
  purple: '#7C3AED',
  purpleSoft: '#EDE9FE',
  amber: '#F59E0B',
  amberSoft: '#FEF3C7',
  red: '#EF4444',
  redSoft: '#FEE2E2',
  teal: '#0D9488',
  tealSoft: '#CCFBF1',
  pink: '#DB2777',
  pinkSoft: '#FCE7F3',
  track: '#E9EDEA',
} as const;

/**
 * A new tint needs two palette entries, its own name and that name with Soft.
 */
export type Tint = 'green' | 'blue' | 'orange' | 'purple' | 'amber' | 'teal' | 'pink';

/** The colours of a bubble: the tint on its soft shade. */
export const tinted = (tint: Tint) => ({ color: CRM_PALETTE[tint], background: CRM_PALETTE[`${tint}Soft`] });
