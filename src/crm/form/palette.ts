/** FC stands for "form colours": those of the CRM's forms and lists, which are white cards on the dark green ground. */
export const FC = {
  page: '#F4F7F5',
  card: '#FFFFFF',
  border: '#E4EAE6',
  ink: '#0F172A',
  inkSoft: '#64748B',
  inkFaint: '#94A3B8',
  green: '#16A34A',
  greenDark: '#15803D',
  greenSoft: '#DCFCE7',
  red: '#EF4444',
} as const;

/** The buttons of the summary. */
export const SUMMARY_GREEN = '#0F5132';
