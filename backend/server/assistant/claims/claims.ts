import type { Employee } from '../../identity/verify';
import type { Database } from '../../postgres/database';
import { type Sight, sightOf, todayOf } from '../sight';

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
  /** At most 500 records: those with the largest amounts, or the latest ones of a count. */
  evidence: Evidence[];
  retraction_reason: string | null;
  captured_at: string;
}

export interface Period {
  from: string;
  to: string;
}

/**
 * Works out a figure for an employee and stores it with its records, so that it can be verified later. Null where the role may
 * not see the records. Procedures in the database call `assistant.record_claim` themselves.
 */
export async function makeClaim(
  db: Database,
  employee: Employee,
  kind: ClaimKind,
  period?: Period,
): Promise<Claim | null> {
  const [sight, today] = await Promise.all([sightOf(db, employee, kind.screen), todayOf(db, employee)]);
  return keepClaim({ db, employee, today }, sight, kind, period);
}

/**
 * Like `makeClaim`, for callers that have read the employee's rights and today's date already. All records are stored, but with
 * `shown` only that many are answered.
 */
export async function keepClaim(
  { db, employee, today }: { db: Database; employee: Employee; today: string },
  sight: Sight,
  { label, basis, unit, screen, records }: ClaimKind,
  period?: Period,
  shown?: number,
): Promise<Claim | null> {
  if (!sight) return null;
  const owner = sight === 'own' ? employee.id : null;
  const [claim] = await db.query<Claim>(
    `with asked as not materialized (
       select $1::uuid as company_id, $2::uuid as employee_id, $3::uuid as owner_id,
         $4::date as first_day, $5::date as last_day, $6::date as today
     )
     select id, screen, owner_id, label, basis, unit, value, period_start, period_end, record_count, retraction_reason,
       captured_at, ${shown ? `jsonb_path_query_array(evidence, '$[0 to ${shown - 1}]')` : 'evidence'} as evidence
     from assistant.record_claim($1, $7, $8, $9, array(
       select (label, day, source_ref, amount::numeric, ref_table, ref_id::uuid)::assistant.evidence
       from (${records}) found (label, day, source_ref, amount, ref_table, ref_id)
     ), $4, $5, $10, $3)`,
    [employee.company_id, employee.id, owner, period?.from, period?.to, today, label, basis, unit, screen],
  );
  return claim ?? null;
}
