import { isDriverRole } from '@/deliveries/vocabulary';
import type { Employee } from '../identity/verify';
import type { Database } from '../postgres/database';

/** Which records of a screen an employee's role may see: all, only the employee's own, or none (null). */
export type Sight = 'all' | 'own' | null;

/** Tells what the employee may see of each screen, for answers, claims and the feed. The screen null is open to everybody. */
export async function sightsOf(db: Database, employee: Employee) {
  const permissions = await db.query<{ name: string; data_scope: string | null; role: string }>(
    `select lower(screen_name) as name, data_scope, coalesce(nullif(roles.display_name, ''), roles.name) as role
     from mobile_screen_permissions permission join roles on roles.id = permission.role_id
     where permission.company_id = $1 and role_id = $2 and can_view`,
    [employee.company_id, employee.role_id],
  );
  const granted = (wanted: string) => permissions.find(({ name }) => name === wanted);
  return (screen: string | null): Sight => {
    if (screen === null) return 'all';
    const permission = granted(screen);
    if (!permission) return null;
    // As in the list of deliveries, whatever the scope says: a driver who may not dispatch sees only his own.
    const drivesOnly =
      screen === 'deliveries' && isDriverRole(permission.role) && !granted('deliveryassignment');
    return drivesOnly || permission.data_scope === 'own' ? 'own' : 'all';
  };
}

export const sightOf = async (db: Database, employee: Employee, screen: string | null) =>
  (await sightsOf(db, employee))(screen);
