/*
 * Declares for two companies which capabilities their staff see and which events turn into tasks,
 * then replays the seeded goods receipts against those rules. CAPABILITIES and RULES are written
 * once and stamped with a company id in the loop; a rule names its capability by key and its role
 * by name. The replay comes last, because it evaluates rules that must already be stored, and it
 * needs the receipts, orders and warehouses to be there.
 */
import type { Database } from '../../server/postgres/database';
import { roleId } from '../company/access';
import type { CompanyName } from '../company/companies';
import { ROLES } from '../company/roles';
import { demoId } from '../ids';

/**
 * The capability keys are what the task configurations in RULES refer to, so a key renamed here
 * has to be renamed there too. An entry without evidence_requirements gets an empty list when it
 * is inserted.
 */
const CAPABILITIES = [
  {
    capability: 'receive_goods',
    label: 'Receive Goods',
    icon: 'download-outline',
    screen_route: 'ReceiveGoods',
    evidence_requirements: [
      { kind: 'photo', label: 'Photo of the delivered goods', required: true },
      { kind: 'document', label: 'Supplier’s delivery note', required: false },
    ],
  },
  {
    capability: 'inspect_goods',
    label: 'Quality Inspection',
    icon: 'search-outline',
    screen_route: 'QualityInspection',
  },
  {
    capability: 'create_vendor_bill',
    label: 'Vendor Bills',
    icon: 'receipt-outline',
    screen_route: 'VendorBills',
  },
  { capability: 'my_tasks', label: 'My Tasks', icon: 'checkbox-outline', screen_route: 'Tasks' },
  { capability: 'guided_procedure', label: 'Guided Procedures', icon: 'clipboard-outline' },
  { capability: 'sales_discount', label: 'Approvals', icon: 'pricetag-outline', screen_route: 'Approvals' },
];

/**
 * Shared by the two rules that start from a new receipt. The billing rule has the same entity type
 * but waits for another event, so it spells both out.
 */
const RECEIPT = { trigger_event: 'goods_receipt.created', entity_type: 'goods_receipt' };

/**
 * The names in braces are filled from the event's data; for receipts, the query at the end
 * supplies receipt_number, po_number and warehouse_name. That data also carries the status that
 * condition_json compares, so a partial receipt meets the first rule while one in 'pending_qc'
 * does not. The role is a key of ROLES, not an id, and is resolved per company.
 */
const RULES = [
  {
    ...RECEIPT,
    rule_name: 'Finish a partial receipt',
    role: 'warehouse',
    condition_json: { status: 'partial' },
    due_date_offset_hours: 72,
    custom_task_config: {
      title: 'Receive the rest of {po_number}',
      description: '{receipt_number} brought only a part of it into {warehouse_name}.',
      capability: 'receive_goods',
      open_while: ['draft', 'partial', 'approved', 'billed'],
    },
  },
  {
    ...RECEIPT,
    rule_name: 'Inspect received goods',
    role: 'warehouse',
    due_date_offset_hours: 24,
    custom_task_config: {
      title: 'Inspect the goods of {receipt_number}',
      description: 'They wait in {warehouse_name}, and can’t be billed before.',
      priority: 'high',
      capability: 'inspect_goods',
      open_while: ['draft', 'partial', 'pending_qc'],
    },
  },
  {
    trigger_event: 'goods_receipt.billable',
    entity_type: 'goods_receipt',
    rule_name: 'Bill received goods',
    role: 'accountant',
    due_date_offset_hours: 96,
    custom_task_config: {
      title: 'Record the vendor bill for {receipt_number}',
      description: 'The goods of {po_number} have arrived.',
      capability: 'create_vendor_bill',
      resolves_on: 'vendor_bill.created',
      open_while: ['approved'],
    },
  },
  {
    trigger_event: 'vendor_bill.created',
    entity_type: 'vendor_bill',
    rule_name: 'Check a new vendor bill',
    role: 'accountant',
    due_date_offset_hours: 120,
    custom_task_config: {
      title: 'Check {bill_number} against the supplier’s invoice',
      description: 'Compare amounts, tax and bank details before it is paid.',
    },
  },
];

/** What the companies declare about their work, and the tasks that the receipts seeded before have raised. */
export async function seedTaskRules(db: Database) {
  // Checking the names with satisfies keeps them as literals, so a misspelt company fails to
  // compile instead of producing an id that belongs to nobody.
  for (const company of ['oasis', 'meridian'] satisfies CompanyName[]) {
    const company_id = demoId(`company:${company}`);
    // The empty list stands before the spread, so every row has the column, and 'receive_goods'
    // still keeps its own two requirements.
    await db.insert(
      'internal.capability_presentations',
      CAPABILITIES.map((declared) => ({ company_id, evidence_requirements: [], ...declared })),
    );
    // The role is taken out of the row and replaced by the id of that role in this company. Where
    // the company doesn't have the role, the tasks go to its admin, so that no rule is left
    // without somebody to assign to. Rule ids contain the rule name, which therefore has to stay
    // unique in RULES.
    await db.insert(
      'task_trigger_rules',
      RULES.map(({ role, ...rule }) => ({
        ...rule,
        id: demoId(`task rule:${company}:${rule.rule_name}`),
        company_id,
        auto_assign_to_role_id: roleId(company, ROLES[role]?.companies.includes(company) ? role : 'admin'),
      })),
    );
  }
  // The functions are called for what they do; their results are not used. An approved receipt is
  // reported as 'pending_qc', the state before its approval, while 'partial' passes through
  // unchanged. Receipts in other states, such as drafts, raise nothing. The left joins keep
  // receipts that have no order or warehouse: the warehouse then reads 'Unknown' and the order
  // number is null.
  await db.query(
    `select evaluate_task_triggers(receipt.company_id, 'goods_receipt.created', 'goods_receipt', receipt.id,
       jsonb_build_object('receipt_number', receipt.grn_number, 'po_number', purchase.po_number,
         'warehouse_name', coalesce(warehouse.name, 'Unknown'), 'status', replace(receipt.status, 'approved', 'pending_qc'))),
       internal.call_for_bill(receipt.id)
     from goods_receipts receipt
     left join purchase_orders purchase on purchase.id = receipt.purchase_order_id
     left join warehouses warehouse on warehouse.id = receipt.warehouse_id
     where receipt.status in ('partial', 'pending_qc', 'approved')`,
  );
}
