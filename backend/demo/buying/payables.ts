import { APPROVER_ROLES, approvalNotices } from '@/payables/bills/approvalNotices';
import type { VendorBillRecord } from '@/payables/records';
import { fieldsOf, type SampleInvoice } from '../../server/documents/sampleCode';
import { drawInvoice } from '../../server/documents/samplePicture';
import { storeObject } from '../../server/objects/objectStorage';
import type { Database } from '../../server/postgres/database';
import { day, moment } from '../days';
import { TAX_RATE } from '../goods/lookups';
import { demoId } from '../ids';
import { NEXT_DIGITS, postTransactions } from '../money/books';

const SET_UP = `
  update company_settings set vendor_bill_approval_threshold = case when multi_entity_enabled then 100000 else 10000 end;
  insert into account_mappings (company_id, event_type, debit_account_id, credit_account_id)
  select company.id, event, debit.id, credit.id
  from companies company
  cross join lateral (values ('vendor_bill', '5010'), ('vendor_bill_tax', case company.currency when 'INR' then '1352' else '2500' end))
    as rule (event, code)
  join chart_of_accounts debit on debit.company_id = company.id and debit.account_code = code
  join chart_of_accounts credit on credit.company_id = company.id and credit.account_code = '2110'`;

/** Bills that no receipt of the app stands behind: days ago, total in dirhams, the part that is paid, status. */
const OTHER_BILLS = `(values (52, 8400, 0, 'unpaid'), (41, 6825, 0.4, 'unpaid'), (16, 3150, 0, 'unpaid'),
  (9, 14700, 0, 'cancelled'), (2, 23625, 0, 'pending_approval'))`;

/** A bill for each of the year's supplier payments, for each billed receipt, and a few in the other states. */
const WRITE_BILLS = `
  with due (id, supplier_id, purchase_id, receipt_id, day, tax, total, paid, status) as (
    select id, supplier_id, null::uuid, null::uuid, transaction_date - 25, round(amount - amount / (1 + $2 / 100.0), 2), amount, amount, 'paid'
    from transactions where company_id = $1 and transaction_subtype = 'vendor_payment' and status <> 'cancelled'
    union all
    select receipt.id, receipt.supplier_id, purchase.id, receipt.id, least(receipt_date + 1, current_date), tax, net + tax,
      case purchase.payment_status when 'paid' then net + tax else 0 end,
      case purchase.payment_status when 'paid' then 'paid' else 'unpaid' end
    from goods_receipts receipt join purchase_orders purchase on purchase.id = purchase_order_id,
    lateral (select round(sum(line_total), 2) as net, round(sum(line_total * tax_percent / 100), 2) as tax
      from goods_receipt_items where goods_receipt_id = receipt.id) worth
    where receipt.company_id = $1 and receipt.status = 'billed'
    union all
    select md5($1::text || age)::uuid,
      (select id from suppliers where company_id = $1 and status = 'active' order by md5(name || age) limit 1), null, null,
      current_date - age, round(total * $3 - total * $3 / (1 + $2 / 100.0), 2), total * $3, total * $3 * part, status
    from ${OTHER_BILLS} other (age, total, part, status)
  )
  insert into vendor_bills (id, company_id, bill_number, supplier_id, supplier_invoice_number, supplier_invoice_date, purchase_order_id,
    goods_receipt_id, bill_date, due_date, subtotal, tax_amount, total_amount, amount_paid, status, payment_status, approval_status,
    match_status, source, created_at, updated_at)
  select md5('bill' || due.id)::uuid, $1,
    to_char(day, '"BILL-"YYYYMM-') || to_char(row_number() over (partition by date_trunc('month', day) order by day, due.id), 'FM0000'),
    due.supplier_id, 'INV-' || 10000 + abs(hashtext(due.id::text)) % 90000, day, purchase_id, receipt_id, day, day + 30, total - tax, tax,
    total, paid, due.status, case when paid = total then 'paid' when paid > 0 then 'partial' else 'unpaid' end,
    case due.status when 'pending_approval' then 'pending' when 'cancelled' then 'rejected' end,
    case when receipt_id is null then 'pending' when abs(purchase.total_amount - total) < 0.01 then 'matched' else 'partial' end,
    case when receipt_id is null then 'manual' else 'grn' end, least(now(), day + interval '7 hours'), least(now(), day + interval '7 hours')
  from due left join purchase_orders purchase on purchase.id = purchase_id`;

const LINK_BILLS = `
  insert into vendor_bill_items (vendor_bill_id, purchase_order_item_id, product_id, description, sku, quantity, unit_price, tax_percent, line_total)
  select bill.id, purchase_order_item_id, product_id, coalesce(description, 'Goods as invoiced'), sku, coalesce(accepted_qty, 1),
    coalesce(unit_price, subtotal), coalesce(tax_percent, round(100 * tax_amount / subtotal)), coalesce(line_total, subtotal)
  from vendor_bills bill left join goods_receipt_items line on line.goods_receipt_id = bill.goods_receipt_id;

  update goods_receipts receipt set vendor_bill_id = bill.id from vendor_bills bill where bill.goods_receipt_id = receipt.id;
  update transactions payment set vendor_bill_id = bill.id from vendor_bills bill where bill.id = md5('bill' || payment.id)::uuid;

  select create_vendor_bill_journal(company_id, id, total_amount) from vendor_bills where status in ('unpaid', 'paid');
  update shadow_ledger_entries entry set created_at = bill.created_at from vendor_bills bill where bill.id = journal_id`;

async function askApprovers(db: Database) {
  const waiting = await db.query<VendorBillRecord & { approvers: string[] }>(
    `select bill.*, company.currency, array(select distinct user_id from user_roles where company_id = bill.company_id and role_name = any ($1)) as approvers
     from vendor_bills bill join companies company on company.id = bill.company_id where bill.status = 'pending_approval'`,
    [APPROVER_ROLES],
  );
  await db.insert(
    'inbox_items',
    waiting.flatMap(({ approvers, ...bill }) => approvalNotices(bill, approvers)),
  );
}

const PAY_BILLS = `
  insert into transactions (company_id, operating_company_id, transaction_number, transaction_date, transaction_type,
    transaction_subtype, amount, withdrawal_amount, account_id, coa_id, contra_coa_id, supplier_id, vendor_bill_id, payment_method,
    description, status, created_at)
  select $1, journal.operating_company_id, 'PMT-' || ${NEXT_DIGITS}, least(current_date, bill_date + 12), 'payment', 'vendor_payment',
    amount_paid, amount_paid, bank.id, bank.coa_id, payable.id, supplier_id, bill.id, 'bank_transfer',
    'Payment for Bill ' || bill_number, 'completed', least(now(), bill.created_at + interval '12 days')
  from vendor_bills bill join shadow_journals journal on journal.id = bill.id
  join accounts bank on bank.company_id = $1 and bank.account_type = 'bank' and bank.is_default
  join chart_of_accounts payable on payable.company_id = $1 and payable.account_code = '2110'
  where bill.company_id = $1 and amount_paid > 0 and not exists (select from transactions where vendor_bill_id = bill.id)`;

type Paper = [status: string, daysAgo: number, vendor: string, ...lines: SampleInvoice['lines']];

/** Scanned invoices for services, which come without an order. */
const OASIS_PAPERS: Paper[] = [
  ['review', 0, 'Al Reef Upholstery', ['Re-covering a showroom sofa', 1, 1450], ['Velvet, per metre', 9, 85]],
  ['review', 1, 'Noor Lighting', ['LED spots for the window', 12, 64.5]],
  ['validated', 2, 'Gulf Joinery & Interiors', ['Display plinth', 4, 380], ['Fitting', 1, 250]],
  ['rejected', 6, 'Marmo del Golfo', ['Polishing, quotation only', 1, 900]],
];
const SCANNED = [
  { company: 'oasis', ids: '', currency: 'AED', papers: OASIS_PAPERS },
  {
    company: 'meridian',
    ids: 'meridian:',
    currency: 'INR',
    papers: [['review', 1, 'Channapatna Woodcraft', ['Polishing the showroom tables', 6, 2400]]] as Paper[],
  },
] as const;

/** Bills whose journals and payments agree with the books, scanned invoices, and a form that waits for a photo. */
export async function seedPayables(db: Database) {
  await db.exec(SET_UP);
  const oasis = demoId('company:oasis');
  const meridian = demoId('company:meridian');
  await db.query(WRITE_BILLS, [oasis, 5, 1]);
  await db.query(WRITE_BILLS, [meridian, 18, 6]);
  await db.exec(LINK_BILLS);
  await askApprovers(db);
  for (const companyId of [oasis, meridian]) {
    await db.query(PAY_BILLS, [companyId]);
    await postTransactions(db, companyId);
  }
  for (const scanned of SCANNED) await seedPapers(db, scanned);
  await db.insert('capture_sessions', [{ id: demoId('capture session') }]);
}

async function seedPapers(db: Database, { company, ids, currency, papers }: (typeof SCANNED)[number]) {
  const company_id = demoId(`company:${company}`);
  for (const [index, [status, daysAgo, vendor, ...lines]] of papers.entries()) {
    const id = demoId(`${ids}document:${index + 1}`);
    const invoice = {
      vendor,
      number: `SI-${4410 + index}`,
      date: day(daysAgo),
      currency,
      taxPercent: TAX_RATE[company],
      lines,
    };
    const created_at = moment(daysAgo, '08:40');
    const file_name = `capture_${Date.parse(created_at)}.jpg`;
    const file_path = `documents/${company_id}/${id}/${file_name}`;
    const picture = drawInvoice(invoice);
    await storeObject(db, file_path, 'image/png', picture);
    await db.insert('document_uploads', [
      {
        ...{ id, company_id, file_name, file_path, status, created_at },
        file_size: picture.length,
        mime_type: 'image/jpeg',
        document_type: 'purchase_invoice',
        extracted_data: fieldsOf(invoice),
        validation_issues:
          vendor === 'Noor Lighting'
            ? [{ field: 'vendor', issue: 'No supplier has this name.', severity: 'warning' }]
            : [],
        confidence_score: 1,
        processed_at: created_at,
        safe_to_post: status === 'validated',
      },
    ]);
  }
}
