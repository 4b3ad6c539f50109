import { insert } from '@backend/testing/rows';
import { setCompanyContext, setUserContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';

/** Signs a purchaser of a new company in. */
export async function signInPurchaser() {
  const [company_id, user] = [newId(), newId()];
  jest.spyOn(console, 'log').mockImplementation();
  await insert('companies', [{ id: company_id, company_name: 'Test Showroom' }]);
  await insert('users', [{ id: user, company_id, email: `${user}@test.example`, name: 'Farah' }]);
  setCompanyContext(company_id);
  setUserContext(user);
  return { company_id, user };
}
