import type { Employee } from '../../identity/verify';
import type { Database } from '../../postgres/database';
import type { Period } from '../claims/claims';
import { type Sight, sightsOf, todayOf } from '../sight';

/** The employee who asks, with what is needed to show nothing but what the role sees. */
export interface Reader {
  db: Database;
  employee: Employee;
  today: string;
  currency: string;
  /** A screen of null is everybody's. */
  sight(screen: string | null): Sight;
  /** Runs SQL that reads the question from the one row of `asked`, as a claim's records do; `anchor_id` is added. */
  ask<Row>(
    screen: string | null,
    sql: string,
    question?: Partial<Period> & { anchorId?: string },
  ): Promise<Row[]>;
}

export async function readerOf(db: Database, employee: Employee): Promise<Reader> {
  const [sight, today, [company]] = await Promise.all([
    sightsOf(db, employee),
    todayOf(db, employee),
    db.query<{ currency: string | null }>('select currency from companies where id = $1', [
      employee.company_id,
    ]),
  ]);
  return {
    db,
    employee,
    today,
    currency: company?.currency ?? 'AED',
    sight,
    ask: async (screen, sql, { from, to, anchorId } = {}) =>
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
            ],
          )
        : [],
  };
}
