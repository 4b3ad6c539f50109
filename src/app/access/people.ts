import { supabase } from '../backend/client';
import { readAll } from '../backend/readAll';

/** The company's users and their roles, for every subsystem that names, offers or asks a colleague. */

export interface Person {
  id: string;
  name: string | null;
  email: string | null;
}

export const usersOf = (companyId: string, columns: string) =>
  supabase.from('users').select(columns).eq('company_id', companyId);

/** The users who can be given work, by name, with the chosen columns. */
export const readActiveUsers = <Row extends { id: string }>(companyId: string, columns: string) =>
  readAll<Row>(() => usersOf(companyId, columns).eq('status', 'active').order('name'));

/** The users with these ids, in one read. Empty when the read fails. */
export async function readPeople(ids: (string | null)[]): Promise<Map<string, Person>> {
  const known = [...new Set(ids.filter((id) => id !== null))];
  const { data } = await supabase.from('users').select('id, name, email').in('id', known);
  return new Map((data ?? []).map((person) => [person.id, person]));
}

/** The user's name. Null when it can't be read: a missing name stops nothing. */
export const readName = async (userId: string) => (await readPeople([userId])).get(userId)?.name || null;

/** The users of the company who can still sign in. */
export async function readActiveIds(companyId: string): Promise<Set<string>> {
  const users = await readAll<{ id: string; status: string | null; is_deleted: boolean | null }>(() =>
    usersOf(companyId, 'id, status, is_deleted'),
  );
  const active = users.filter((user) => user.status !== 'inactive' && !user.is_deleted);
  return new Set(active.map(({ id }) => id));
}

/** The users who hold one of the named roles, or one whose name fits the pattern; each once, also those who have left. */
export async function roleHolders(companyId: string, roles: readonly string[] | RegExp): Promise<string[]> {
  const held = await readAll<{ user_id: string | null; role_name: string | null }>(() => {
    const query = supabase.from('user_roles').select('user_id, role_name').eq('company_id', companyId);
    return roles instanceof RegExp ? query : query.in('role_name', roles);
  }, ['user_id', 'role_name']);
  const wanted = roles instanceof RegExp ? held.filter(({ role_name }) => roles.test(role_name ?? '')) : held;
  return [...new Set(wanted.flatMap(({ user_id }) => user_id ?? []))];
}

/** Those of the role's holders who can still sign in. */
export async function activeRoleHolders(companyId: string, roles: readonly string[] | RegExp) {
  const [held, active] = await Promise.all([roleHolders(companyId, roles), readActiveIds(companyId)]);
  return held.filter((id) => active.has(id));
}
