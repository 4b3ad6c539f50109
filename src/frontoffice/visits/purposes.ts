/**
 * Holds the purposes a visit can have, in the order the form offers them, and finds the label and
 * colour for a stored one.
 */
export const VISIT_PURPOSES = [
  { key: 'enquiry', label: 'Enquiry', color: '#3B82F6' },
  { key: 'purchase', label: 'Purchase', color: '#10B981' },
  { key: 'return_exchange', label: 'Return/Exchange', color: '#F59E0B' },
  { key: 'follow_up', label: 'Follow-up', color: '#8B5CF6' },
  { key: 'browsing', label: 'Browsing', color: '#6B7280' },
  { key: 'other', label: 'Other', color: '#9CA3AF' },
] as const;

/**
 * A purpose that isn't listed shows its stored key in grey.
 */
export const purposeLook = (purpose: string) =>
  VISIT_PURPOSES.find(({ key }) => key === purpose) ?? { label: purpose, color: '#6B7280' };
