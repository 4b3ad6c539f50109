-- What follows from a vendor bill: its journal, the cost of its goods, the end of its notices, and the call to whoever reads documents.

-- Debits purchases and their tax and credits the payables, once for a bill. The posting rules "vendor_bill" and, where tax is
-- kept apart, "vendor_bill_tax" name the accounts.
create function create_vendor_bill_journal(p_company_id uuid, p_vendor_bill_id uuid, p_amount numeric)
returns jsonb language plpgsql as $$
declare
  bill vendor_bills;
  company companies;
  supplier suppliers;
  rule account_mappings;
  journal shadow_journals;
  tax_account uuid;
  tax numeric := 0;
  entity uuid;
begin
  select * into bill from vendor_bills where id = p_vendor_bill_id and company_id = p_company_id for no key update;
  if not found then
    return jsonb_build_object('success', false, 'error', 'Vendor bill not found');
  elsif bill.status in ('pending_approval', 'cancelled') then
    return jsonb_build_object('success', false, 'error', 'Only an approved bill is posted');
  elsif p_amount is distinct from bill.total_amount or p_amount < 0 then
    return jsonb_build_object('success', false, 'error', 'The amount is not the bill''s total');
  elsif p_amount = 0 or exists (select from shadow_journals where id = bill.id) then
    return jsonb_build_object('success', true);
  end if;

  select * into rule from account_mappings
  where company_id = p_company_id and event_type = 'vendor_bill' and is_active
    and debit_account_id is not null and credit_account_id is not null
  order by priority desc, id limit 1;
  if not found then
    return jsonb_build_object('success', false, 'error', 'There is no posting rule for vendor bills');
  end if;
  select debit_account_id into tax_account from account_mappings
  where company_id = p_company_id and event_type = 'vendor_bill_tax' and is_active order by priority desc, id limit 1;
  if tax_account is not null then
    tax := least(greatest(bill.tax_amount, 0), p_amount);
  end if;
  select * into company from companies where id = p_company_id;
  select * into supplier from suppliers where id = bill.supplier_id;
  -- A bill names no business unit. It goes where its payment goes unasked, or that unit's payables would never clear.
  if company.multi_entity_enabled then
    entity := company.default_operating_company_id;
  end if;

  insert into shadow_journals (id, company_id, operating_company_id, journal_number, journal_type, description, transaction_date,
    posting_date, period, fiscal_year, source, source_document_type, source_document_id, source_document_number, total_debit,
    total_credit, currency, created_by, posted_at)
  values (bill.id, p_company_id, entity, 'SJ-' || bill.bill_number, 'general', 'Vendor bill ' || bill.bill_number, bill.bill_date,
    bill.bill_date, to_char(bill.bill_date, 'YYYY-MM'),
    to_char(bill.bill_date - interval '3 months', 'YYYY-') || to_char(bill.bill_date + interval '9 months', 'YY'),
    'vendor_bill', 'vendor_bill', bill.id, bill.bill_number, p_amount, p_amount,
    coalesce(company.settings ->> 'currency', company.currency, 'AED'), coalesce(bill.approved_by, bill.created_by), now())
  returning * into journal;

  insert into shadow_ledger_entries (company_id, operating_company_id, journal_id, line_number, account_id, account_code,
    account_name, direction, amount, amount_base, currency, transaction_date, posting_date, period, fiscal_year, source,
    party_type, party_id, party_name, narration, created_by)
  select p_company_id, entity, journal.id, row_number() over (order by place), account.id, account_code, account_name, direction,
    amount, amount, journal.currency, bill.bill_date, bill.bill_date, journal.period, journal.fiscal_year, 'vendor_bill',
    case when supplier.id is not null then 'supplier' end, supplier.id, supplier.name, journal.description, journal.created_by
  from (values (1, rule.debit_account_id, 'debit', p_amount - tax), (2, tax_account, 'debit', tax),
    (3, rule.credit_account_id, 'credit', p_amount)) sides (place, account_id, direction, amount)
  join chart_of_accounts account on account.id = sides.account_id
  where amount > 0 order by place;
  perform internal.add_to_balances(array[journal.id]);
  return jsonb_build_object('success', true);
end $$;

-- What a piece of an order's line has really cost, by the bills that stand. An invoice's margin rests on it.
create function internal.note_billed_cost(p_line_id uuid) returns void language sql as $$
  update purchase_order_items set actual_unit_price = (
    select trim_scale(round(sum(billed.line_total) / nullif(sum(billed.quantity), 0), 4))
    from vendor_bill_items billed join vendor_bills bill on bill.id = billed.vendor_bill_id
    where billed.purchase_order_item_id = p_line_id and bill.status not in ('pending_approval', 'cancelled'))
  where id = p_line_id
$$;

create function follow_bill_line() returns trigger language plpgsql as $$
begin
  perform internal.note_billed_cost(coalesce(new.purchase_order_item_id, old.purchase_order_item_id));
  return null;
end $$;

create trigger follow_bill_line after insert or delete on vendor_bill_items
for each row execute function follow_bill_line();

-- After a bill is decided, closes the notices that asked for it. A cancelled bill's receipt and scan can be billed again, and the tasks
-- that the company's rules have raised for it are called off.
create function follow_bill_status() returns trigger language plpgsql as $$
begin
  -- Locks the order, its lines, and then the accounts. Whoever bills or pays takes them in the same order, so nobody blocks another.
  perform from purchase_orders where id = new.purchase_order_id for no key update;
  perform internal.note_billed_cost(purchase_order_item_id) from vendor_bill_items where vendor_bill_id = new.id;
  update inbox_items set status = 'acted', acted_at = now()
  where entity_type = 'vendor_bill' and entity_id = new.id and action_required and status in ('unread', 'read');
  if new.status = 'cancelled' then
    update goods_receipts set vendor_bill_id = null where vendor_bill_id = new.id;
    update document_uploads set status = 'validated', posted_to_table = null, posted_record_id = null, posted_at = null, updated_at = now()
    where posted_record_id = new.id;
    update tasks set status = 'cancelled' from internal.raised_tasks
    where tasks.id = task_id and tasks.entity_id = new.id and status not in ('done', 'cancelled');
    -- What was posted counts once more with the opposite sign, and goes. Else the next bill over these goods would count twice.
    update shadow_ledger_entries set amount = -amount where journal_id = new.id;
    perform internal.add_to_balances(array[new.id]);
    delete from shadow_journals where id = new.id;
  end if;
  return null;
end $$;

create trigger follow_bill_status after update of status on vendor_bills
for each row when (old.status <> new.status and (old.status = 'pending_approval' or new.status = 'cancelled'))
execute function follow_bill_status();

-- An order is paid once all that it has brought is billed, and each of its bills is paid.
create function note_paid_order() returns trigger language plpgsql as $$
begin
  -- Locks the order, so that of two payments at once the second counts the first one's too.
  perform from purchase_orders where id = new.purchase_order_id for no key update;
  update purchase_orders purchase
  set amount_paid = paid, payment_status = case
    when paid = 0 then 'unpaid'
    when paid < billed or purchase.status not in ('received', 'closed') or exists (
      select from goods_receipts receipt join goods_receipt_items on goods_receipt_id = receipt.id
      where receipt.purchase_order_id = purchase.id and receipt.status <> 'draft' and vendor_bill_id is null and accepted_qty > 0
    ) then 'partial'
    else 'paid' end
  from (
    select coalesce(sum(amount_paid), 0) as paid, coalesce(sum(total_amount), 0) as billed
    from vendor_bills where purchase_order_id = new.purchase_order_id and status <> 'cancelled'
  ) bills
  where purchase.id = new.purchase_order_id;
  return null;
end $$;

create trigger note_paid_order after update of amount_paid, status on vendor_bills
for each row when (new.purchase_order_id is not null) execute function note_paid_order();

-- Notifies `readWaitingDocuments` of the local backend that a document waits.
create function announce_waiting_document() returns trigger language plpgsql as $$
begin
  notify documents_waiting;
  return null;
end $$;

create trigger announce_waiting_document after insert or update of status on document_uploads
for each row when (new.status = 'pending') execute function announce_waiting_document();
create index on document_uploads (created_at) where status = 'pending';
