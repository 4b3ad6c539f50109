/** @jest-environment ./backend/testing/environment.ts */

import { insert, sql } from '@backend/testing/rows';
import { send } from '@/app/backend/commit/send';
import { newId } from '@/app/backend/ids';
import { type BusinessEvent, taskTriggers } from './eventWrites';
import { addCompany, companyId, keepers, otherCompanyId, sara, startOver, tariq, yusuf } from './testRows';
import {
  createTriggerRule,
  getTriggerRules,
  getUsersForTriggerAssignment,
  type TriggerRuleInput,
  toggleTriggerRule,
  updateTriggerRule,
} from './triggerRules';

beforeAll(addCompany);
beforeEach(startOver);
afterEach(() => jest.restoreAllMocks());

const addRule = (rule: Partial<TriggerRuleInput> = {}, company = companyId) =>
  createTriggerRule(company, {
    ruleName: 'Inspect',
    triggerEvent: 'goods_receipt.created',
    entityType: 'goods_receipt',
    autoAssignToRoleId: keepers,
    ...rule,
  });

async function addReceipt(status = 'pending_qc') {
  const id = newId();
  await insert('goods_receipts', [{ id, company_id: companyId, grn_number: id, status }]);
  return id;
}

const tell = (...event: BusinessEvent) => send(newId(), taskTriggers(...event));

/** Answers how many tasks that has raised. */
async function report(receiptId: string) {
  const before = (await sql('select from tasks')).length;
  await tell(companyId, 'goods_receipt.created', 'goods_receipt', receiptId, {
    receipt_number: 'GRN-1',
    status: 'pending_qc',
  });
  return (await sql('select from tasks')).length - before;
}

const openTasks = async () =>
  (await sql(`select entity_id from tasks where status = 'todo'`)).map(({ entity_id }) => entity_id);

test('an event raises one task for each rule that fits, however often it is reported', async () => {
  await addRule({
    conditionJson: { status: 'pending_qc' },
    customTaskConfig: { title: 'Inspect {receipt_number}', priority: 'high' },
    delayHours: 2,
    dueDateOffsetHours: 24,
  });
  await addRule({ conditionJson: { status: 'partial' } });
  await addRule({}, otherCompanyId);
  await toggleTriggerRule((await addRule()).id, false);

  const receipt = await addReceipt();
  await Promise.all([report(receipt), report(receipt)]);
  expect(
    await sql(`select title, priority, due_date - created_at = '26 hours' as on_time from tasks`),
  ).toEqual([{ title: 'Inspect GRN-1', priority: 'high', on_time: true }]);
});

test('a role shares its tasks, and a named person takes them all', async () => {
  const rule = await addRule();
  await report(await addReceipt());
  await report(await addReceipt());
  await updateTriggerRule(rule.id, { autoAssignToUserId: sara });
  await report(await addReceipt());
  const people = (await sql('select assigned_to from tasks')).map(({ assigned_to }) => assigned_to);
  expect(people.sort()).toEqual([sara, tariq, yusuf].sort());
});

test('a bill closes the task of its own receipt', async () => {
  await addRule({ customTaskConfig: { resolves_on: 'vendor_bill.created' } });
  const [billed, other] = [await addReceipt(), await addReceipt()];
  await Promise.all([report(billed), report(other)]);
  const bill = newId();
  await insert('vendor_bills', [
    { id: bill, company_id: companyId, bill_number: 'VB-1', goods_receipt_id: billed },
  ]);
  await tell(companyId, 'vendor_bill.created', 'vendor_bill', bill, { bill_number: 'VB-1' });
  expect(await openTasks()).toEqual([other]);
});

test('an inspected receipt has no task left, also when its event comes late', async () => {
  await addRule({ customTaskConfig: { open_while: ['pending_qc'] } });
  const receipt = await addReceipt();
  expect(await report(receipt)).toBe(1);
  await sql(`update goods_receipts set status = 'approved' where id = $1`, [receipt]);
  expect(await report(await addReceipt('approved'))).toBe(0);
  expect(await openTasks()).toEqual([]);
});

test('a receipt stands without its tasks', async () => {
  jest.spyOn(console, 'error').mockImplementation();
  await addRule();
  await sql('alter table tasks add constraint closed check (title is null) not valid');
  expect(await report(await addReceipt())).toBe(0);
  await sql('alter table tasks drop constraint closed');
});

test('a rule is changed only where the change says so', async () => {
  const rule = await addRule({ description: 'Old', dueDateOffsetHours: 4 });
  expect(rule).toMatchObject({ is_active: true, delay_hours: 0 });
  expect(await updateTriggerRule(rule.id, { ruleName: '' })).toEqual(rule);
  await updateTriggerRule(rule.id, {
    ruleName: '',
    description: null,
    dueDateOffsetHours: 0,
    isActive: false,
  });
  expect(await getTriggerRules(companyId, { isActive: false })).toEqual([
    { ...rule, description: null, due_date_offset_hours: 0, is_active: false },
  ]);
});

test('only employees with a role can be named by a rule', async () => {
  await insert('user_roles', [{ company_id: companyId, user_id: tariq, role_name: 'warehouse' }]);
  expect(await getUsersForTriggerAssignment(companyId)).toEqual([
    { id: tariq, name: 'Tariq', email: 'tariq@example.com', role_name: 'warehouse' },
  ]);
});

test('what nobody is named for is the task of the owner, whose role may have another name', async () => {
  await insert('user_roles', [{ company_id: companyId, user_id: sara, role_name: 'admin' }]);
  await addRule({ autoAssignToRoleId: null });
  await report(await addReceipt());
  expect(await sql('select assigned_to from tasks')).toEqual([{ assigned_to: sara }]);
});
