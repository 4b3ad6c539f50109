import type { Database } from '../database';
import type { Employee } from '../identity/verify';

/** How much of a screen's records an employee's role sees; null for none. */
export type Sight = 'all' | 'own' | null;

export async function sightOf(db: Database, employee: Employee, screen: string): Promise<Sight> {
  const [permission] = await db.query<{ data_scope: string | null }>(
    `select data_scope from mobile_screen_permissions
     where company_id = $1 and role_id = $2 and lower(screen_name) = $3 and can_view`,
    [employee.company_id, employee.role_id, screen],
  );
  if (!permission) return null;
  return permission.data_scope === 'own' ? 'own' : 'all';
}

/** The day on the company's calendar, as "YYYY-MM-DD". */
export async function todayOf(db: Database, { company_id }: Employee): Promise<string> {
  const [company] = await db.query<{ today: string }>(
    `select (now() at time zone coalesce(timezone, 'Asia/Dubai'))::date as today from companies where id = $1`,
    [company_id],
  );
  return company?.today ?? '';
}
