import { insert } from '@backend/testing/rows';
import { setCompanyContext, setUserContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';

/** A company of its own with one signed-in employee, and a way to add its rows. */
export async function aCompany() {
  const [companyId, userId] = [newId(), newId()];
  await insert('companies', [{ id: companyId, company_name: 'Oasis' }]);
  await insert('users', [
    { id: userId, company_id: companyId, name: 'Sara', email: `${userId}@oasis.example` },
  ]);
  setCompanyContext(companyId);
  setUserContext(userId);
  /** Answers the id of the first row. */
  const add = async (table: string, ...rows: object[]) => {
    const id = newId();
    await insert(
      table,
      rows.map((row, index) => ({ id: index ? newId() : id, company_id: companyId, ...row })),
    );
    return id;
  };
  return { companyId, userId, add };
}
