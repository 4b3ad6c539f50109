import type { Claims } from '../identity/tokens';
import { removeUser } from '../identity/users';
import { bearerIdentity } from '../identity/verify';
import type { Database } from '../postgres/database';
import type { ServerlessFunction } from '../service';

const refuse = (status: number, error: string) => Response.json({ success: false, error }, { status });

/** What a signed-in identity may do about its own account. */
export const createCognitoUser: ServerlessFunction = async (request, services) => {
  const identity = await bearerIdentity(request, services);
  if (!identity) return refuse(401, 'Your session has expired. Sign in again.');
  const { action } = await request.json().catch(() => ({}));
  if (action === 'bind-self') return services.db.transaction((db) => bindSelf(db, identity));
  if (action === 'delete-own-account')
    return services.db.transaction((db) => deleteOwnAccount(db, identity.sub));
  return refuse(400, `Unknown action "${action}".`);
};

/** Links the identity to the one account with its verified e-mail address. Asked again, it answers the same. */
async function bindSelf(db: Database, { sub, email, email_verified }: Claims): Promise<Response> {
  if (!email || email_verified !== true)
    return refuse(403, 'Your email address is not verified. Contact your administrator.');
  const rows = await db.query<{ id: string; cognito_sub: string | null }>(
    'select id, cognito_sub from users where lower(email) = lower($1) and not is_deleted for update',
    [email],
  );
  const [user, another] = rows;
  if (!user) return refuse(404, 'No account was found for this sign-in. Contact your administrator.');
  if (another)
    return refuse(
      409,
      'More than one account uses this email address. Ask your administrator to merge them.',
    );
  if (user.cognito_sub && user.cognito_sub !== sub)
    return refuse(409, 'This account is linked to another sign-in. Contact your administrator.');
  await db.query('update users set cognito_sub = $2, is_verified = true, updated_at = now() where id = $1', [
    user.id,
    sub,
  ]);
  return Response.json({ success: true, userId: user.id, bound: true });
}

/**
 * Ends the sign-in and empties what belongs to the person; name and e-mail address stay with the records of the company.
 * An account that is gone already counts as deleted, since the first answer may have been lost.
 */
async function deleteOwnAccount(db: Database, sub: string): Promise<Response> {
  const users = await db.query<{ id: string }>(
    `update users set is_deleted = true, status = 'inactive', phone = null, avatar_url = null, cognito_sub = null,
       updated_at = now() where cognito_sub = $1 returning id`,
    [sub],
  );
  for (const { id } of users) {
    await db.query('delete from push_tokens where user_id = $1', [id]);
    // The person still works for the company, but is no longer offered for new customers.
    await db.query(`update wos_workers set status = 'inactive', updated_at = now() where user_id = $1`, [id]);
  }
  await removeUser(db, sub);
  return Response.json({ success: true });
}
