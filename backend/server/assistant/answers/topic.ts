import type { AnswerBlock, Block, Metric } from '@/copilot/answer/answerFormat';
import { formatCurrency } from '@/ui/amounts/money';
import { dayAndMonth, dayOf } from '@/ui/time/dates';
import type { Claim, Evidence } from '../claims/claims';
import type { Reader } from '../feed/reader';

interface Answer {
  headline?: string;
  /** Also all that a spoken question is shown, so it has to stand by itself. */
  narrative: string;
  blocks: AnswerBlock[];
  suggestedFollowUps?: string[];
}

export interface Topic {
  words: RegExp;
  agent: string;
  /** The status line while it is worked out. */
  doing: string;
  /** Null where the role may not see the records. */
  answer(reader: Reader, question: string): Promise<Answer | null>;
}

export const cannot = (kind: 'capability' | 'data', message: string, alternative: string): Answer => ({
  narrative:
    kind === 'data' ? "I can't show you that: it is not part of your role." : "I can't answer that one.",
  blocks: [{ type: 'limits', kind, message, alternative }],
});

export const figure = ({ unit, value }: Claim) =>
  unit === 'count' ? value.toLocaleString('en-US') : formatCurrency(value, unit);

export const counted = (count: number, one: string, many = `${one}s`) =>
  `${count.toLocaleString('en-US')} ${count === 1 ? one : many}`;

export function shortDay(day: string | null) {
  const date = dayOf(day ?? '');
  return date ? dayAndMonth(date) : '';
}

export const metric = (claim: Claim, source: string): Metric => ({
  label: claim.label,
  value: figure(claim),
  source: claim.owner_id ? `${source}, your own` : source,
  claimId: claim.id,
});

export const link = (label: string, deepLink: string): Block<'actions'> => ({
  type: 'actions',
  items: [{ label, deepLink }],
});

const SHOWN = 5;

interface Listing {
  title: string;
  /** The heads of the record's name and of the fact beside it. */
  heads: [string, string];
  source: string;
  fact(row: Evidence): string;
  signal?(row: Evidence): string;
}

/** The first records of a claim as a table; no block where it has none. */
export function listed(
  { evidence, record_count }: Claim,
  { title, heads, source, fact, signal }: Listing,
): Block<'table'>[] {
  const rows = evidence.slice(0, SHOWN);
  if (!rows.length) return [];
  return [
    {
      type: 'table',
      title,
      // The fact stands first: what a narrow phone pushes out of sight is the end of a name, not of an amount.
      columns: [
        { key: 'fact', label: heads[1], align: 'right' },
        { key: 'name', label: heads[0] },
      ],
      rows: rows.map((row) => ({ name: row.label, fact: fact(row) })),
      signals: signal && rows.map(signal),
      source,
      truncated: record_count > rows.length ? { shown: rows.length, total: record_count } : undefined,
    },
  ];
}
