/** @jest-environment ./backend/testing/environment.ts */

import { demoId } from '@backend/demo/ids';
import { cutNetwork, hurryRetries } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { setUserContext } from '@/app/backend/client';
import { addCompany, companyId, khalid, reem, startOver, submit } from '../testRows';
import { fetchInboxItems } from './inbox';
import { approveInvoice, rejectInvoice } from './inboxActions';
import { transformInboxItems } from './inboxItems';
import { loadInbox } from './inboxLoad';
import type { InboxItemRecord } from './inboxRecords';
import { archiveInboxItem, markAllAsRead, markItemAsRead } from './inboxStatus';

const inbox = { companyId, userId: khalid };
const notice = (name: string, rest: object = {}) => ({
  id: demoId(name),
  company_id: companyId,
  user_id: khalid,
  type: 'alert',
  title: name,
  ...rest,
});

beforeAll(() => {
  hurryRetries();
  return addCompany();
});
beforeEach(async () => {
  await startOver();
  setUserContext(khalid);
  await insert('inbox_items', [
    notice('handover', { priority: 2, created_at: '2026-03-01T08:00Z', metadata: { amount: 750 } }),
    notice('assigned', {
      type: 'customer_assigned',
      created_at: '2026-03-02T08:00Z',
      metadata: { session_number: 'SS-7', customer_name: 'Mariam' },
    }),
    notice('bill', {
      type: 'approval_required',
      entity_type: 'vendor_bill',
      entity_id: demoId('bill'),
      action_required: true,
      action_type: 'approve',
      priority: 1,
      status: 'read',
      created_at: '2026-03-03T08:00Z',
    }),
    notice('old', { status: 'archived' }),
    notice('for reem', { user_id: reem }),
  ]);
});

const titles = async () => (await fetchInboxItems(inbox)).map(({ title }) => title);

test('the inbox reads the same whether the backend or the phone puts it together', async () => {
  const items = await fetchInboxItems(inbox);
  expect(items.map(({ title, type, priority, isRead }) => [title, type, priority, isRead])).toEqual([
    ['bill', 'approval', 'high', true],
    ['assigned', 'task', 'low', false],
    ['handover', 'alert', 'medium', false],
  ]);
  expect(items[1]).toMatchObject({
    context: { entityType: 'sales_session', entityNumber: 'SS-7', customerName: 'Mariam' },
    actions: [{ type: 'start_session' }],
  });

  const rows = await sql<InboxItemRecord>('select * from get_user_inbox($1, $2)', [khalid, companyId]);
  for (const [index, item] of transformInboxItems(rows).entries()) {
    const { context, createdAt, ...same } = item;
    expect(items[index]).toMatchObject(same);
  }
});

test('each way of reading stands in for the one before; the last failure is told', async () => {
  await sql('alter function get_unified_inbox rename to get_unified_inbox_away');
  expect(await titles()).toEqual(['bill', 'assigned', 'handover']);
  await sql('alter function get_user_inbox rename to get_user_inbox_away');
  expect(await titles()).toContain('old');
  await sql('alter table inbox_items rename to inbox_items_away');
  await expect(fetchInboxItems(inbox)).rejects.toThrow();
  await sql('alter table inbox_items_away rename to inbox_items');
  await sql('alter function get_user_inbox_away rename to get_user_inbox');
  await sql('alter function get_unified_inbox_away rename to get_unified_inbox');
});

test('a request that names no kind of record waits as an approval', async () => {
  const { stepId } = await submit();
  await sql('alter table approval_instances alter source_type drop not null');
  await sql('update approval_instances set source_type = null');
  const entry = (await loadInbox(companyId, khalid)).find(({ id }) => id === stepId);
  expect(entry?.title).toBe('Approval');
});

test('employees change their own notices alone, and hear whether they did', async () => {
  expect(await markItemAsRead(demoId('handover'))).toBe(true);
  expect(await markAllAsRead()).toBe(1);
  expect(await markAllAsRead()).toBe(0);
  expect(await archiveInboxItem(demoId('for reem'))).toBe(false);
  const gap = cutNetwork('before its answer arrives', () => true);
  await expect(archiveInboxItem(demoId('handover'))).rejects.toThrow('No answer');
  gap.restore();
  expect(await archiveInboxItem(demoId('handover'))).toBe(true);
  expect(await titles()).toEqual(['bill', 'assigned']);
  expect(await sql(`select status from inbox_items where title = 'for reem'`)).toEqual([
    { status: 'unread' },
  ]);
});

test('a bill is decided once, by somebody who was asked, and posted with it', async () => {
  const bill = { invoiceId: demoId('bill'), companyId };
  const another = { entity_type: 'vendor_bill', entity_id: demoId('another'), action_required: true };
  await insert('inbox_items', [notice('another bill', { user_id: reem, ...another })]);
  const gap = cutNetwork('before it is sent', () => true);
  expect(await approveInvoice({ ...bill, userId: khalid })).toMatchObject({
    success: false,
    message: expect.stringContaining('No answer came'),
  });
  gap.restore();
  expect(await approveInvoice({ ...bill, userId: khalid })).toMatchObject({ success: false });

  await sql(`create or replace function create_vendor_bill_journal(p_company_id uuid, p_vendor_bill_id uuid, p_amount numeric)
    returns jsonb language sql as $$ select jsonb_build_object('success', p_amount > 0, 'error', 'No accounts') $$`);
  await insert('vendor_bills', [
    {
      id: demoId('bill'),
      company_id: companyId,
      bill_number: 'B-1',
      total_amount: 0,
      status: 'pending_approval',
      approval_status: 'pending',
    },
  ]);
  expect(await approveInvoice({ ...bill, userId: reem })).toMatchObject({
    message: 'You are not authorized to decide this.',
  });
  expect(await approveInvoice({ ...bill, userId: khalid })).toMatchObject({
    success: false,
    message: 'No accounts',
  });
  await sql('update vendor_bills set total_amount = 900');
  expect(await approveInvoice({ ...bill, userId: khalid })).toEqual({
    success: true,
    message: 'Bill B-1 is approved.',
  });
  expect(await rejectInvoice({ ...bill, userId: khalid, reason: 'Late' })).toMatchObject({ success: false });
  expect(await sql('select status, approval_status from vendor_bills')).toEqual([
    { status: 'unpaid', approval_status: 'approved' },
  ]);
  expect(await sql("select status from inbox_items where title = 'another bill'")).toEqual([
    { status: 'unread' },
  ]);
});

test('a notice that the backend answers without buttons has none', async () => {
  await sql(`create or replace function internal.inbox_entry(item inbox_items) returns jsonb language sql as
    $$ select jsonb_build_object('title', item.title, 'actions', null) $$`);
  expect((await fetchInboxItems(inbox))[0]).toEqual({ title: 'bill', actions: [] });
});
