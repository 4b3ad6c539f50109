import type { Database } from '../../database';
import type { Employee } from '../../identity/verify';
import type { Period } from '../claims/claims';
import type { Sight } from '../sight';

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
  const [facts] = await db.query<{
    today: string;
    currency: string;
    scopes: Record<string, string | null> | null;
  }>(
    `select (now() at time zone coalesce(timezone, 'Asia/Dubai'))::date as today, coalesce(currency, 'AED') as currency, (
       select json_object_agg(lower(screen_name), data_scope) from mobile_screen_permissions
       where company_id = $1 and role_id = $2 and can_view
     ) as scopes
     from companies where id = $1`,
    [employee.company_id, employee.role_id],
  );
  const scopes = new Map(Object.entries(facts?.scopes ?? {}));
  const today = facts?.today ?? '';
  const sight = (screen: string | null): Sight => {
    if (screen === null) return 'all';
    if (!scopes.has(screen)) return null;
    // Whoever doesn't dispatch sees the stops that he drives.
    const drivesOnly = screen === 'deliveries' && !scopes.has('deliveryassignment');
    return drivesOnly || scopes.get(screen) === 'own' ? 'own' : 'all';
  };
  return {
    db,
    employee,
    today,
    currency: facts?.currency ?? 'AED',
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

export const isId = (text: string) => /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i.test(text);
