import { addUser, createTables } from '../../server/identity/users';
import type { Database } from '../../server/postgres/database';
import { demoId } from '../ids';
import { EMPLOYEES } from './employees';

const DEMO_PASSWORD = 'Showroom1!';

/** A sign-in for everybody who has an account. */
export async function seedIdentity(db: Database) {
  await createTables(db);
  for (const { login, company = 'oasis', name, identity } of EMPLOYEES) {
    // The second account of somebody who signs in as another login.
    if (identity) continue;
    await addUser(db, {
      id: demoId(`identity:${login}`),
      email: `${login}@${company}.example`,
      name,
      password: DEMO_PASSWORD,
      status: login === 'new' ? 'FORCE_CHANGE_PASSWORD' : 'CONFIRMED',
    });
  }
}
