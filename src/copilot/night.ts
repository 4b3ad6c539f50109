/** The colours of the assistant's dark screens. */
export const night = {
  ground: '#0F172A',
  card: 'rgba(255, 255, 255, 0.07)',
  line: 'rgba(255, 255, 255, 0.14)',
  bright: '#FFFFFF',
  text: '#E2E8F0',
  muted: '#A5B0C3',
  accent: '#A5B4FC',
  accentFill: '#4F46E5',
  accentVeil: 'rgba(99, 102, 241, 0.18)',
  good: '#34d399',
  goodVeil: 'rgba(52, 211, 153, 0.16)',
  warning: '#fbbf24',
  warningVeil: 'rgba(251, 191, 36, 0.12)',
  bad: '#f87171',
  badVeil: 'rgba(248, 113, 113, 0.16)',
} as const;

/** The heading above a group, in small capitals. */
export const eyebrow = {
  fontSize: 11,
  fontWeight: '700',
  letterSpacing: 0.6,
  textTransform: 'uppercase',
  color: night.muted,
} as const;
