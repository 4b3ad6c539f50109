/** What a session can be ended with. */
export const SESSION_OUTCOMES = [
  { value: 'converted', label: 'Converted (Sale)', icon: 'checkmark-circle', color: '#059669' },
  { value: 'quoted', label: 'Quote Given', icon: 'document-text', color: '#2563EB' },
  { value: 'follow_up_needed', label: 'Follow-up Needed', icon: 'call', color: '#D97706' },
  { value: 'not_interested', label: 'Not Interested', icon: 'close-circle', color: '#6B7280' },
  { value: 'price_issue', label: 'Price Issue', icon: 'cash', color: '#DC2626' },
  { value: 'stock_issue', label: 'Stock Issue', icon: 'cube', color: '#7C3AED' },
  { value: 'needs_time', label: 'Needs Time', icon: 'time', color: '#0891B2' },
  { value: 'competitor', label: 'Went to Competitor', icon: 'shuffle', color: '#DB2777' },
] as const;

export const outcomeLabel = (outcome: string) =>
  SESSION_OUTCOMES.find(({ value }) => value === outcome)?.label ?? outcome;
