/*
 * Describes the journey of one record and turns its loosely typed values into the short texts
 * shown on cards. The functions are pure: raw amounts, counts and dates go in, display strings
 * come out. Each one works down a chain of fallbacks, so missing fields shorten a text or replace
 * it.
 */
import { lookUp, numberOf } from '@/app/backend/looseValues';
import { dotted } from '@/ui/words';
import { itemsText, moneyOf, shortDate } from '../feedTexts';
import type { JourneyStage } from '../threads/threadRecords';

/**
 * A nullable string, unrelated to React Native's component of the same name.
 */
type Text = string | null;

export interface JourneyDocument {
  doc_id: string;
  doc_kind: string;
  doc_number?: Text;
  party_name?: Text;
  state: string;
  item_count?: unknown;
  amount?: unknown;
  balance?: unknown;
  currency?: Text;
}

/** The journey of a single record, as its post tells it. Any number may come as text. */
export interface FeedJourney {
  domain: string;
  /** "sales_order", "customer", "supplier" or another. */
  kind: string;
  title: string;
  subtitle?: Text;
  state: string;
  description: string;
  stats: { label: string; amount?: unknown; currency?: Text; value?: Text }[];
  stages: JourneyStage[];
  doc_count: unknown;
  documents: JourneyDocument[];
  latest_update?: (Partial<JourneyDocument> & { at?: Text; actor?: Text }) | null;
  next_step?: { label: string; detail?: Text; amount?: unknown; currency?: Text; at?: Text } | null;
  people: string[];
  primary_party?: Text;
}

/**
 * Names for the details line, where the document's title already stands above.
 */
const KINDS = {
  purchase_order: 'Purchase order',
  invoice: 'Invoice',
  delivery_note: 'Delivery note',
  receipt: 'Receipt',
  visit: 'Visit',
  status_change: 'Status',
};
/**
 * Titles for documents that may lack a number. Kinds left out fall through to the state: an
 * invoice without a number and in state "Unpaid" is titled "Unpaid".
 */
const UNNUMBERED = { visit: 'Customer visit', status_change: 'Status change', receipt: 'Receipt' };

/**
 * An amount wins over `value`. With neither, the result is an empty string, on which the card
 * relies to filter the figure out.
 */
export const statText = ({ amount, currency, value }: FeedJourney['stats'][number]) =>
  moneyOf(amount, currency) ?? String(value ?? '').trim();

export const documentName = (doc: JourneyDocument) =>
  doc.doc_number || lookUp(UNNUMBERED, doc.doc_kind) || doc.state;

/**
 * In a supplier's journey the document kind replaces the party, which would be the same on each
 * row. A balance that is zero, negative or unreadable adds no "due" part.
 */
export const documentMeta = (doc: JourneyDocument, journeyKind: string) =>
  dotted(
    (journeyKind !== 'supplier' && doc.party_name) || lookUp(KINDS, doc.doc_kind),
    itemsText(doc.item_count),
    moneyOf(doc.amount, doc.currency),
    (numberOf(doc.balance) ?? 0) > 0 && `${moneyOf(doc.balance, doc.currency)} due`,
  );

/**
 * Every field may be missing, so both lines have a last resort: "Record" for the document,
 * "Unattributed" when there is neither date nor actor.
 */
export function latestUpdateTexts(update: NonNullable<FeedJourney['latest_update']>) {
  const items = itemsText(update.item_count);
  const what = dotted(update.doc_number || lookUp(KINDS, update.doc_kind) || 'Record', update.state);
  return {
    body: items ? `${what} (${items})` : what,
    foot: dotted(shortDate(update.at), update.actor) || 'Unattributed',
  };
}

export function nextStepTexts({
  label,
  detail,
  amount,
  currency,
  at,
}: NonNullable<FeedJourney['next_step']>) {
  // The date is shown only when there is no amount; an amount takes the foot line for itself.
  const day = shortDate(at);
  return {
    body: detail ? `${label}\n${detail}` : label,
    foot: moneyOf(amount, currency) ?? (day ? `Expected ${day}` : 'No date on record'),
  };
}

/**
 * Four names are written out in full; five become the first two and "+3".
 */
export const peopleText = (names: string[]) =>
  names.length > 4 ? `${names.slice(0, 2).join(', ')} +${names.length - 2}` : names.join(', ');
