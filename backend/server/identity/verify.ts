import type { Services } from '../service';
import { type Claims, readToken } from './tokens';
import { createTables } from './users';

/** Who sends the request, by its bearer ID token. Null without a valid one. */
export async function bearerIdentity(request: Request, { db }: Services): Promise<Claims | null> {
  const [, token] = request.headers.get('authorization')?.match(/^Bearer (\S+)$/i) ?? [];
  if (!token) return null;
  await createTables(db);
  return readToken(db, token, 'id');
}

export interface Employee {
  id: string;
  company_id: string;
  role_id: string | null;
  name: string | null;
}

/** The employee whose identity sends the request. Null unless it is linked to exactly one account that is in use. */
export async function bearerEmployee(request: Request, services: Services): Promise<Employee | null> {
  const identity = await bearerIdentity(request, services);
  if (!identity) return null;
  const rows = await services.db.query<Employee>(
    `select id, company_id, role_id, name from users
     where cognito_sub = $1 and company_id is not null and not is_deleted and status <> 'inactive'`,
    [identity.sub],
  );
  return rows.length === 1 ? (rows[0] ?? null) : null;
}
