import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import { setCompanyContext, setUserContext } from '@/app/backend/client';

export const companyId = demoId('company');
export const otherCompanyId = demoId('other company');
export const keepers = demoId('role:warehouse');
export const sara = demoId('sara');
export const tariq = demoId('tariq');
export const yusuf = demoId('yusuf');

/** Sara is signed in; Tariq and Yusuf keep the warehouse. */
export async function addCompany() {
  await insert('companies', [
    { id: companyId, company_name: 'Oasis' },
    { id: otherCompanyId, company_name: 'Meridian' },
  ]);
  await insert('roles', [{ id: keepers, company_id: companyId, name: 'warehouse' }]);
  await insert('users', [
    { id: sara, company_id: companyId, name: 'Sara', email: 'sara@example.com' },
    { id: tariq, company_id: companyId, name: 'Tariq', email: 'tariq@example.com', role_id: keepers },
    { id: yusuf, company_id: companyId, name: 'Yusuf', email: 'yusuf@example.com', role_id: keepers },
  ]);
  setCompanyContext(companyId);
  setUserContext(sara);
}

export async function startOver() {
  await sql('delete from tasks');
  await sql('delete from task_trigger_rules');
}
