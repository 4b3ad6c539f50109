/*
 * Turns the employee list into accounts and then into role links, which find the accounts again by
 * the same login-based ids.
 */
import type { Database } from '../../server/postgres/database';
import { moment } from '../days';
import { demoId } from '../ids';
import { roleId } from './access';
import { EMPLOYEES } from './employees';

/** The employees' accounts. */
export async function seedPeople(db: Database) {
  // An identity left out becomes the login, while null is kept and later gives an unverified
  // account without a cognito_sub. Earlier entries have older accounts: 700 days for the first,
  // 699 for the next.
  const people = EMPLOYEES.map((person, index) => ({
    ...person,
    identity: person.identity === undefined ? person.login : person.identity,
    createdAt: moment(700 - index, '09:00'),
  }));
  await db.insert(
    'users',
    people.map(({ login, name, company, role, phone, status, identity, createdAt }) => ({
      id: demoId(`user:${login}`),
      company_id: company ? demoId(`company:${company}`) : null,
      role_id: company && role ? roleId(company, role) : null,
      email: `${identity ?? login}@${company ?? 'oasis'}.example`,
      name,
      phone,
      status: status ?? 'active',
      is_verified: identity !== null,
      cognito_sub: identity === null ? null : demoId(`identity:${identity}`),
      created_at: createdAt,
      updated_at: createdAt,
    })),
  );
  // An employee without a company or a role yields an empty list, which flatMap drops.
  await db.insert(
    'user_roles',
    people.flatMap(({ login, company, role }) =>
      company && role
        ? [{ company_id: demoId(`company:${company}`), user_id: demoId(`user:${login}`), role_name: role }]
        : [],
    ),
  );
}
