/*
 * Seeds the database with one company for approval tests, and sends discount requests through the
 * app's own `submitDiscountApproval`. `addCompany` comes first, since the rule that `startOver`
 * inserts carries the company's id. `startOver` then clears requests, rules and inbox and sets the
 * quotes back. After `submit`, `openStep` and `quoteStatus` read the outcome straight from the
 * tables.
 */
import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import { setCompanyContext } from '@/app/backend/client';
import { submitDiscountApproval } from './discounts/discountApproval';

/** A company with a salesperson, two managers, an owner and somebody of no part in approvals, for tests. */
export const companyId = demoId('company');
export const [sara, khalid, reem, layla, omar] = ['sara', 'khalid', 'reem', 'layla', 'omar'].map(demoId) as [
  string,
  string,
  string,
  string,
  string,
];
export const ruleId = demoId('rule');
export const quoteId = demoId('quote');

/**
 * One row for each user: `role('manager', khalid, reem)` gives two rows that differ only in
 * `user_id`.
 */
const role = (name: string, ...users: string[]) =>
  users.map((user_id) => ({ company_id: companyId, user_id, role_name: name }));

export async function addCompany() {
  await insert('companies', [{ id: companyId, company_name: 'Oasis', currency: 'AED' }]);
  await insert(
    'users',
    Object.entries({ Sara: sara, Khalid: khalid, Reem: reem, Layla: layla, Omar: omar }).map(
      ([name, id]) => ({ id, company_id: companyId, name, email: `${name}@oasis.example` }),
    ),
  );
  await insert('user_roles', [...role('manager', khalid, reem), ...role('admin', layla)]);
  // The request below points at the first quote only, so a change that spills over to other quotes
  // shows in `quoteStatus('other')`.
  await insert('quotes', [
    { id: quoteId, company_id: companyId, quote_number: 'QT-1' },
    { company_id: companyId, quote_number: 'other' },
  ]);
  setCompanyContext(companyId);
}

/**
 * Names a role, which `addCompany` gives to Khalid and Reem, while `owner` names Layla by her id.
 */
export const managers = { level: 1, name: 'Manager', approvers: [{ type: 'role', role_name: 'manager' }] };
export const owner = { level: 2, name: 'Owner', approvers: [{ type: 'user', user_id: layla }] };

/** Leaves the company with this rule alone, no requests, and two quotes that wait for their discounts. */
export async function startOver(levels: object[] = [managers], rule: object = {}) {
  await sql('delete from approval_instances');
  // A quote's first request has the same key each time.
  await sql('delete from vorka_mobile.commits');
  await sql('delete from approval_rules');
  await sql('delete from inbox_items');
  // There is no `where`, so both quotes go back to waiting.
  await sql(`update quotes set discount_approval_status = 'pending_approval'`);
  // `startOver([])` leaves the company without a rule. `rule` is spread last, so its fields win
  // over the ones before it, `levels` included.
  if (levels.length > 0)
    await insert('approval_rules', [
      { id: ruleId, company_id: companyId, name: 'Discounts', levels, ...rule },
    ]);
}

export const request = {
  companyId,
  userId: sara,
  bucketItemIds: [],
  items: [
    {
      id: 'sofa',
      productName: 'Sofa',
      sku: 'SF-1',
      quantity: 1,
      sellingPrice: 1000,
      discountPercent: 12,
      finalPrice: 880,
    },
  ],
  totalAmount: 12_500,
  totalDiscount: 1_500,
  quoteId,
  quoteNumber: 'QT-1',
};

/** Sends the request and answers the step that it waits at. */
export async function submit(changes: Partial<typeof request> = {}) {
  // Changes replace whole fields: other `items` drop the sofa, but the totals stay as they are
  // unless they are passed too.
  const { instanceId = '' } = await submitDiscountApproval({ ...request, ...changes });
  return { instanceId, stepId: await openStep(instanceId) };
}

export async function openStep(instanceId: string): Promise<string> {
  const [step] = await sql<{ id: string }>(
    `select id from approval_steps where instance_id = $1 and status = 'pending'`,
    [instanceId],
  );
  // An empty string stands for a request with no pending step.
  return step?.id ?? '';
}

export async function quoteStatus(number = 'QT-1') {
  const [quote] = await sql('select discount_approval_status from quotes where quote_number = $1', [number]);
  return quote?.discount_approval_status;
}
