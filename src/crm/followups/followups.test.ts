/** @jest-environment ./backend/testing/environment.ts */

import { insert, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { completeFollowup } from './followups';

test('a follow-up is completed in its own company only, and keeps its notes', async () => {
  const [id, companyId] = [newId(), newId()];
  await insert('companies', [{ id: companyId, company_name: 'Oasis' }]);
  await insert('crm_followups', [
    { id, company_id: companyId, subject: 'Call', scheduled_date: '2026-01-01', notes: 'Likes oak' },
  ]);
  const stored = () => sql('select status, notes, completed_at is not null as stamped from crm_followups');

  await expect(completeFollowup(id, undefined, newId())).rejects.toThrow('Follow-up not found');
  expect(await stored()).toEqual([{ status: 'pending', notes: 'Likes oak', stamped: false }]);
  await completeFollowup(id, undefined, companyId);
  expect(await stored()).toEqual([{ status: 'completed', notes: 'Likes oak', stamped: true }]);
});
