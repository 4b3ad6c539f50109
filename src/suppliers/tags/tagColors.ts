export const BLUE = '#3B82F6';
export const GRAY = '#6B7280';

export const TAG_COLORS = [
  { label: 'Green', color: '#10B981' },
  { label: 'Blue', color: BLUE },
  { label: 'Purple', color: '#8B5CF6' },
  { label: 'Amber', color: '#F59E0B' },
  { label: 'Red', color: '#EF4444' },
  { label: 'Pink', color: '#EC4899' },
  { label: 'Cyan', color: '#06B6D4' },
  { label: 'Gray', color: GRAY },
  { label: 'Lime', color: '#84CC16' },
  { label: 'Orange', color: '#F97316' },
];

/** A tag made elsewhere may have no colour, or something that is none. */
export const colorOf = (stored: string | null) => (stored && /^#[\da-f]{6}$/i.test(stored) ? stored : GRAY);
