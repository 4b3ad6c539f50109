/** @jest-environment ./backend/testing/environment.ts */

import { hurryRetries, loseFrom, pressUnheard } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { createVisit } from '../activities/activities';
import { aCompany } from '../testRows';
import { completeFollowup, fetchFollowupsByStatus, reminderWrite } from './followups';

beforeAll(hurryRetries);

test('a follow-up is completed in its own company only, and keeps its notes', async () => {
  const [id, companyId] = [newId(), newId()];
  await insert('companies', [{ id: companyId, company_name: 'Oasis' }]);
  await insert('crm_followups', [
    { id, company_id: companyId, subject: 'Call', scheduled_date: '2026-01-01', notes: 'Likes oak' },
  ]);
  const stored = () => sql('select status, notes, completed_at is not null as stamped from crm_followups');

  await expect(completeFollowup(id, undefined, newId())).rejects.toMatchObject({ code: 'PGRST116' });
  expect(await stored()).toEqual([{ status: 'pending', notes: 'Likes oak', stamped: false }]);
  await completeFollowup(id, undefined, companyId);
  expect(await stored()).toEqual([{ status: 'completed', notes: 'Likes oak', stamped: true }]);
});

test("a second completion leaves the first one's day and outcome alone", async () => {
  const { companyId, add } = await aCompany();
  const id = await add('crm_followups', { subject: 'Call', scheduled_date: '2026-01-01' });
  const stored = () => sql('select notes, completed_at from crm_followups where id = $1', [id]);
  await completeFollowup(id, 'Wants oak', companyId);
  const first = await stored();

  await expect(completeFollowup(id, 'No answer', companyId)).rejects.toThrow('already been completed');
  // The same one sent again, and one from the work queue, have nothing to lose.
  await completeFollowup(id, 'Wants oak', companyId);
  await completeFollowup(id, undefined, companyId);
  expect(first).toMatchObject([{ notes: 'Wants oak' }]);
  expect(await stored()).toEqual(first);
});

test('an outcome that is put right after a lost answer takes the place of the first', async () => {
  const { companyId, add } = await aCompany();
  const id = await add('crm_followups', { subject: 'Call', scheduled_date: '2026-01-01' });
  const restore = loseFrom('POST rpc/commit_writes');
  await expect(completeFollowup(id, 'Wants oak', companyId)).rejects.toThrow('No answer');
  restore();
  await completeFollowup(id, 'Wants elm', companyId);
  await expect(completeFollowup(id, 'No answer', companyId)).rejects.toThrow('already been completed');
  expect(await sql('select notes from crm_followups where id = $1', [id])).toEqual([{ notes: 'Wants elm' }]);
});

test('a follow-up that was cancelled meanwhile stays cancelled', async () => {
  const { companyId, add } = await aCompany();
  const id = await add('crm_followups', {
    subject: 'Call',
    scheduled_date: '2026-01-01',
    status: 'cancelled',
  });
  await expect(completeFollowup(id, undefined, companyId)).rejects.toThrow('already been cancelled');
  expect(await sql('select status from crm_followups where id = $1', [id])).toEqual([
    { status: 'cancelled' },
  ]);
});

test('the limit keeps the pending ones that are due first, and those completed last', async () => {
  const { companyId, add } = await aCompany();
  const lead_id = await add('crm_leads', { name: 'Noor' });
  const done = (subject: string, day: string) => ({
    subject,
    status: 'completed',
    scheduled_date: day,
    completed_at: day,
  });
  await add(
    'crm_followups',
    { subject: 'Any time', scheduled_date: '2026-01-01' },
    { subject: 'At five', scheduled_date: '2026-01-01', scheduled_time: '17:00', lead_id },
    { subject: 'Later', scheduled_date: '2026-01-02', scheduled_time: '08:00' },
    done('Old', '2025-01-01'),
    done('Last', '2025-06-01'),
  );
  expect(await fetchFollowupsByStatus(companyId, 'pending', 2)).toMatchObject([
    { subject: 'At five', lead_name: 'Noor' },
    { subject: 'Any time', lead_name: null },
  ]);
  expect(await fetchFollowupsByStatus(companyId, 'completed', 1)).toMatchObject([{ subject: 'Last' }]);
});

test('the reminder of a visit follows what its form says, however many answers get lost', async () => {
  const { companyId } = await aCompany();
  const id = newId();
  const day = { scheduled_date: '2026-05-04' };
  const save = (purpose: string, remind: boolean) => {
    const reminder = {
      ...day,
      subject: 'Visit',
      description: purpose,
      priority: 'medium',
      status: 'pending',
    } as const;
    return createVisit(companyId, { ...day, id, visit_type: 'initial', purpose, status: 'scheduled' }, [
      reminderWrite(companyId, id, remind ? reminder : null),
    ]);
  };
  const steps = [
    ['Measure', false],
    ['Measure', true],
    ['Measure twice', true],
    ['Measure twice', false],
  ] as const;
  for (const [heard, [purpose, remind]] of steps.entries()) {
    // Only the answers that settle the presses before it arrive.
    await pressUnheard(() => save(purpose, remind), heard);
    const reminders = await sql('select description from crm_followups where company_id = $1', [companyId]);
    expect(reminders).toEqual(remind ? [{ description: purpose }] : []);
  }
});
