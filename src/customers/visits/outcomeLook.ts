/**
 * Turns a session's outcome key into a label with a text and background colour, sharing three
 * colour pairs among outcomes of the same kind. The lookup tests own keys, so a string such as
 * "toString", which objects inherit, gets the fallback and not a function. Callers therefore
 * receive a complete look for any string.
 */
const GREEN = { color: '#10B981', background: '#ECFDF5' };
const AMBER = { color: '#F59E0B', background: '#FEF3C7' };
const GREY = { color: '#6B7280', background: '#F3F4F6' };

/** Labels and colours of the outcomes of a session. */
const OUTCOME_LOOKS = {
  purchased: { label: 'Purchased', ...GREEN },
  converted: { label: 'Converted', ...GREEN },
  quoted: { label: 'Quoted', color: '#3B82F6', background: '#DBEAFE' },
  follow_up: { label: 'Follow-up', ...AMBER },
  follow_up_needed: { label: 'Follow-up', ...AMBER },
  not_interested: { label: 'Not Interested', color: '#EF4444', background: '#FEE2E2' },
  price_issue: { label: 'Price Issue', ...GREY },
  stock_issue: { label: 'Stock Issue', ...GREY },
  needs_time: { label: 'Needs Time', ...GREY },
  competitor: { label: 'Competitor', ...GREY },
  browsing: { label: 'Browsing', ...GREY },
} as const;

/** Unknown outcomes look like "Browsing". */
export const outcomeLook = (outcome: string) =>
  OUTCOME_LOOKS[Object.hasOwn(OUTCOME_LOOKS, outcome) ? (outcome as keyof typeof OUTCOME_LOOKS) : 'browsing'];
