import type { Reader } from '../feed/reader';

/** A figure that the assistant can tell together with the records behind it. To add one, write an entry as in `kinds.ts`. */
export interface ClaimKind {
  label: string;
  /** What the figure means, in a sentence. */
  basis: string;
  /** "count", "money" (the company's currency) or a unit word. */
  unit: string;
  /** The permission that shows these records; null where everybody may see them. */
  screen: string | null;
  /**
   * Selects the records as label, day, source reference, amount, table and id, in this order. It reads the question from the
   * one row of `asked`: `company_id`, `employee_id`, `owner_id` (set where the role sees only its own), `first_day`,
   * `last_day` and `today`.
   */
  records: string;
}

export interface Evidence {
  label: string;
  day: string | null;
  source_ref: string | null;
  amount: number | null;
  ref_table: string | null;
  ref_id: string | null;
}

export interface Claim {
  id: string;
  screen: string | null;
  owner_id: string | null;
  label: string;
  basis: string;
  /** "count", a currency's code or a unit word. */
  unit: string;
  value: number;
  period_start: string | null;
  period_end: string | null;
  record_count: number;
  /** At most 500 records: those with the largest amounts, or the oldest ones of a count. */
  evidence: Evidence[];
  retraction_reason: string | null;
  captured_at: string;
}

export interface Period {
  from: string;
  to: string;
}

/**
 * Works out a figure for an employee and stores it with its records, so that it can be verified later. All records are stored, but
 * with `shown` only that many are answered. Null where the role may not see the records. Procedures in the database call
 * `assistant.record_claim` themselves.
 */
export async function makeClaim(
  reader: Reader,
  { label, basis, unit, screen, records }: ClaimKind,
  period?: Period,
  shown?: number,
): Promise<Claim | null> {
  const [claim] = await reader.ask<Claim>(
    screen,
    `select id, screen, claim.owner_id, label, basis, unit, value, period_start, period_end, record_count, retraction_reason,
       captured_at, ${shown ? `jsonb_path_query_array(evidence, '$[0 to ${shown - 1}]')` : 'evidence'} as evidence
     from asked, assistant.record_claim(company_id, $8, $9, $10, array(
       select (label, day, source_ref, amount::numeric, ref_table, ref_id::uuid)::assistant.evidence
       from (${records}) found (label, day, source_ref, amount, ref_table, ref_id)
     ), first_day, last_day, $11, owner_id) claim`,
    period,
    [label, basis, unit, screen],
  );
  return claim ?? null;
}
