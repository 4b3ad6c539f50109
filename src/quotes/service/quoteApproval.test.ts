/** @jest-environment ./backend/testing/environment.ts */
import { cutNetwork, hurryRetries } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import {
  addCompany,
  companyId,
  khalid,
  layla,
  quoteId,
  reem,
  request,
  sara,
  startOver,
} from '@/approvals/testRows';
import { askForApproval } from './quoteApproval';
import { createQuoteAndAsk } from './quotes';

const ask = () => askForApproval({ id: quoteId, company_id: companyId }, sara);
const requests = () =>
  sql(`select array(select unnest(assigned_to) order by 1) as asked from approval_instances i
       left join approval_steps s on s.instance_id = i.id order by i.submitted_at`);
const managers = { asked: [khalid, reem].sort() };

beforeAll(async () => {
  hurryRetries();
  await addCompany();
});
beforeEach(() => startOver());

test.each(['before it is sent', 'before its answer arrives'] as const)(
  'wherever a long gap begins, %s, it is told as one, and the next asking leaves one whole request',
  async (when) => {
    const whole = cutNetwork(when, () => false);
    await ask();
    whole.restore();
    for (let from = 0; from < whole.requests.length; from++) {
      await startOver();
      let sent = 0;
      const gap = cutNetwork(when, () => sent++ >= from);
      const first = await ask();
      gap.restore();
      expect(first).not.toBe('no approvers');
      if (first === 'not sent') expect(await ask()).toBe('asked');
      expect(await requests()).toEqual([managers]);
    }
  },
);

test('a short gap keeps nobody from being asked, and about an approved quote nobody is', async () => {
  let sent = 0;
  const gap = cutNetwork('before it is sent', () => sent++ < 2);
  expect(await ask()).toBe('asked');
  gap.restore();
  await startOver();
  await sql("update quotes set discount_approval_status = 'approved'");
  expect([await ask(), await requests()]).toEqual([null, []]);
});

test('phones that ask at once make one request', async () => {
  expect(await Promise.all([ask(), ask(), ask()])).toEqual(['asked', 'asked', 'asked']);
  expect(await requests()).toEqual([managers]);
  expect(await sql('select id from inbox_items')).toHaveLength(2);
});

test('a new quote and its request are one, and the request knows the number', async () => {
  const draft = { company_id: companyId, created_by: sara, discount_approval_status: 'pending_approval' };
  const discounts = { items: request.items, bucketItemIds: [] };
  const { quote: made, isAsked } = await createQuoteAndAsk(draft, discounts);
  expect([isAsked, await requests()]).toEqual([true, [managers]]);
  const title = `Discount Approval - Quote ${made.quote_number}`;
  expect(await sql('select summary from approval_instances')).toMatchObject([{ summary: { title } }]);
  expect(await askForApproval(made, sara)).toBe('asked');
  expect(await requests()).toHaveLength(1);

  // Nobody can be asked on behalf of nobody.
  expect(await createQuoteAndAsk({ ...draft, created_by: null }, discounts)).toMatchObject({
    isAsked: false,
  });
});

test('a request about other lines, or one whose approvers have left, is followed by a new one', async () => {
  await ask();
  // The backend may keep the total in cents; the request has it as it was reckoned.
  await sql('update quotes set grand_total = grand_total + 0.004');
  await ask();
  expect(await requests()).toEqual([managers]);
  await sql('update quotes set grand_total = grand_total + 1');
  await ask();
  await sql('update users set is_deleted = id = any($1)', [[khalid, reem]]);
  await ask();
  expect(await requests()).toEqual([managers, managers, { asked: [layla] }]);
});
