import type { Employee } from '../../identity/verify';
import type { Database } from '../../postgres/database';
import type { Period } from '../claims/claims';
import { type Sight, sightsOf } from '../sight';

/** The employee who asks for the feed, with the queries that show only what the employee's role may see. */
export interface Reader {
  db: Database;
  employee: Employee;
  today: string;
  currency: string;
  /** Which records of a screen the employee may see. Null stands for records that everybody may see. */
  sight(screen: string | null): Sight;
  /**
   * Runs a query, or answers nothing where the role may not see the screen. The query finds its parameters in the one row of
   * `asked`: the columns that `ClaimKind.records` names, and `anchor_id`; the values of `further` are $8 and so on.
   */
  ask<Row>(
    screen: string | null,
    sql: string,
    question?: Partial<Period> & { anchorId?: string },
    further?: unknown[],
  ): Promise<Row[]>;
}

export async function readerOf(db: Database, employee: Employee): Promise<Reader> {
  const [sight, [company]] = await Promise.all([
    sightsOf(db, employee),
    db.query<{ currency: string | null; today: string }>(
      'select currency, internal.company_day(id, now()) as today from companies where id = $1',
      [employee.company_id],
    ),
  ]);
  const today = company?.today ?? '';
  return {
    db,
    employee,
    today,
    currency: company?.currency ?? 'AED',
    sight,
    ask: async (screen, sql, { from, to, anchorId } = {}, further = []) =>
      sight(screen)
        ? db.query(
            `with asked as not materialized (
               select $1::uuid as company_id, $2::uuid as employee_id, $3::uuid as owner_id,
                 $4::date as first_day, $5::date as last_day, $6::date as today, $7::uuid as anchor_id
             ) ${sql}`,
            [
              employee.company_id,
              employee.id,
              sight(screen) === 'own' ? employee.id : null,
              from,
              to,
              today,
              anchorId,
              ...further,
            ],
          )
        : [],
  };
}
