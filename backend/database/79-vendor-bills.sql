-- What follows from a vendor bill: its journal, the cost of its goods, the end of its notices, and its making from a reviewed document.

-- Debits purchases and their tax and credits the payables, once for a bill. The posting rules "vendor_bill" and, where tax is
-- kept apart, "vendor_bill_tax" name the accounts. A balance grows on its account's normal side: what is owed is positive.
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
  perform internal.count_journals(array[journal.id]);
  return jsonb_build_object('success', true);
end $$;

-- What a piece of an order's line has really cost, by the bills that stand. An invoice's margin rests on it.
create function note_billed_cost(p_line_id uuid) returns void language sql as $$
  update purchase_order_items set actual_unit_price = (
    select trim_scale(round(sum(billed.line_total) / nullif(sum(billed.quantity), 0), 4))
    from vendor_bill_items billed join vendor_bills bill on bill.id = billed.vendor_bill_id
    where billed.purchase_order_item_id = p_line_id and bill.status not in ('pending_approval', 'cancelled'))
  where id = p_line_id
$$;

create function follow_bill_line() returns trigger language plpgsql as $$
begin
  perform note_billed_cost(coalesce(new.purchase_order_item_id, old.purchase_order_item_id));
  return null;
end $$;

create trigger follow_bill_line after insert or delete on vendor_bill_items
for each row execute function follow_bill_line();

-- Wherever a bill is decided, nobody is asked about it any longer, and a cancelled one gives its receipt free.
create function follow_bill_status() returns trigger language plpgsql as $$
begin
  update inbox_items set status = 'acted', acted_at = now(), updated_at = now()
  where entity_type = 'vendor_bill' and entity_id = new.id and action_required and status in ('unread', 'read');
  if new.status = 'cancelled' then
    update goods_receipts set vendor_bill_id = null where vendor_bill_id = new.id;
  end if;
  perform note_billed_cost(purchase_order_item_id) from vendor_bill_items where vendor_bill_id = new.id;
  return null;
end $$;

create trigger follow_bill_status after update of status on vendor_bills
for each row when (old.status <> new.status and (old.status = 'pending_approval' or new.status = 'cancelled'))
execute function follow_bill_status();

-- The numbers are drawn as the phones draw them.
create function next_bill_number(p_company_id uuid, p_day date) returns text language sql stable as $$
  select prefix || to_char(coalesce((
    select max(substring(bill_number from '\d{1,9}$')::integer) from vendor_bills
    where company_id = p_company_id and bill_number like prefix || '%'), 0) + 1, 'FM999990000')
  from to_char(p_day, '"BILL-"YYYYMM-') prefix
$$;

create function ask_bill_approvers(p_bill vendor_bills) returns void language sql as $$
  insert into inbox_items (company_id, user_id, type, title, message, entity_type, entity_id, priority, action_required,
    action_type, metadata)
  select distinct p_bill.company_id, user_id, 'approval_required',
    case when scanned then '🤖 AI Bill: ' else '' end || 'Approve Vendor Bill ' || p_bill.bill_number,
    format('Vendor bill for %s %s requires your approval.', company.currency, to_char(p_bill.total_amount, 'FM999,999,999,990.00'))
      || case when scanned then ' This bill was auto-extracted from a scanned invoice.' else '' end,
    'vendor_bill', p_bill.id, case when p_bill.total_amount > 100000 then 1 else 2 end, true, 'approve',
    jsonb_build_object('bill_number', p_bill.bill_number, 'amount', p_bill.total_amount, 'is_ai_extracted', scanned)
  from user_roles join companies company on company.id = company_id, lateral (select p_bill.source = 'document_ai') made (scanned)
  where company_id = p_bill.company_id and role_name in ('owner', 'admin', 'finance_manager', 'accountant')
$$;

-- The one supplier of that name, or none.
create function supplier_named(p_company_id uuid, p_name text) returns uuid language sql stable as $$
  select (array_agg(id))[1] from suppliers
  where company_id = p_company_id and lower(name) = lower(trim(p_name)) and not is_deleted having count(*) = 1
$$;

-- The bill that a supplier's invoice has already become.
create function bill_of_invoice(p_supplier_id uuid, p_invoice_number text) returns text language sql stable as $$
  select bill_number from vendor_bills
  where supplier_id = p_supplier_id and lower(supplier_invoice_number) = lower(p_invoice_number) and status <> 'cancelled' limit 1
$$;

-- The bill that a receipt has already become.
create function bill_of_receipt(p_receipt_id uuid) returns text language sql stable as $$
  select bill_number from vendor_bills where goods_receipt_id = p_receipt_id and status <> 'cancelled'
$$;

-- What a receipt is billed at, with its tax.
create function receipt_worth(p_receipt_id uuid) returns numeric language sql stable as $$
  select round(coalesce(sum(line_total), 0), 2) + round(coalesce(sum(line_total * tax_percent / 100), 0), 2)
  from goods_receipt_items where goods_receipt_id = p_receipt_id
$$;

-- Has somebody look into a bill that agrees with neither its order nor its receipt, as a phone does for the bills that it makes.
create function raise_mismatch_task(p_bill vendor_bills, p_ordered numeric, p_received numeric) returns void language sql as $$
  insert into tasks (company_id, title, description, task_type, entity_type, entity_id, priority, status, due_date, metadata)
  select p_bill.company_id, 'Investigate Bill Mismatch: ' || p_bill.bill_number,
    format('Vendor bill %s has 1 discrepancy(ies) with PO/GRN. %s', p_bill.bill_number,
      case severity when 'high' then '1 HIGH severity issues require immediate attention.' else '' end),
    'vendor_bill_mismatch', 'vendor_bill', p_bill.id, case severity when 'high' then 'high' else 'medium' end, 'pending',
    now() + interval '2 days', jsonb_build_object('discrepancies', jsonb_build_array(jsonb_build_object(
      'field', 'total_amount', 'po_value', p_ordered, 'grn_value', p_received, 'bill_value', p_bill.total_amount,
      'variance', variance, 'severity', severity)))
  from (select p_bill.total_amount - p_ordered) differing (variance), lateral (
    select case when abs(variance) > p_ordered * 0.1 then 'high' when abs(variance) > p_ordered * 0.05 then 'medium' else 'low' end
  ) weighed (severity)
$$;

-- Makes a reviewed invoice a bill, whole or not at all. From the company's threshold on it waits for approval like any other.
-- A refusal is an exception in words for the reviewer.
create function post_document(p_document_id uuid) returns jsonb language plpgsql as $$
declare
  paper document_uploads;
  data jsonb;
  bill vendor_bills;
  purchase purchase_orders;
  receipt goods_receipts;
  received numeric;
  agreed integer;
  earlier text;
  journal jsonb;
begin
  select * into paper from document_uploads where id = p_document_id for no key update;
  if not found then
    raise exception 'Document not found';
  elsif paper.status = 'posted' then
    raise exception 'This document is already posted.';
  elsif paper.status <> 'validated' then
    raise exception 'Document not ready. Status: %', paper.status;
  elsif lower(paper.document_type) in
    ('goods_received_note', 'grn', 'delivery_note', 'purchase_order', 'expense_receipt', 'expense', 'credit_note') then
    raise exception 'This backend posts invoices only.';
  end if;
  -- One at a time in a company: the number, and whether the invoice is known, must still hold at the insert.
  perform pg_advisory_xact_lock(hashtext('post_document ' || paper.company_id));

  data := coalesce(paper.extracted_data, '{}');
  bill.supplier_id := supplier_named(paper.company_id, data ->> 'vendor_name');
  bill.supplier_invoice_number := coalesce(nullif(trim(data ->> 'document_number'), ''), nullif(data ->> 'invoice_number', ''));
  bill.supplier_invoice_date := coalesce(nullif(data ->> 'document_date', ''), nullif(data ->> 'invoice_date', ''));
  bill.bill_date := coalesce(bill.supplier_invoice_date, internal.sales_date(paper.company_id, now()));
  bill.tax_amount := round(coalesce((data ->> 'tax_amount')::numeric, 0), 2);
  bill.total_amount := round(coalesce(nullif((data ->> 'total_amount')::numeric, 0), (data ->> 'subtotal')::numeric + bill.tax_amount), 2);
  bill.subtotal := round(coalesce(nullif((data ->> 'subtotal')::numeric, 0), bill.total_amount - bill.tax_amount), 2);
  earlier := bill_of_invoice(bill.supplier_id, bill.supplier_invoice_number);
  if bill.supplier_id is null then
    raise exception 'Could not identify supplier. Enter the vendor''s name as it stands under Suppliers.';
  elsif coalesce(bill.total_amount, 0) <= 0 then
    raise exception 'Document extraction missing amount. Please review manually.';
  elsif earlier is not null then
    raise exception 'Invoice % is already billed as %.', bill.supplier_invoice_number, earlier;
  elsif data ->> 'currency' <> (select currency from companies where id = paper.company_id) then
    raise exception 'This backend posts no invoice in a foreign currency.';
  end if;

  bill.match_status := 'pending';
  select * into purchase from purchase_orders
  where company_id = paper.company_id and supplier_id = bill.supplier_id and po_number = data ->> 'po_number';
  if found then
    -- An order that came in parts has an invoice for each: the receipt nearest in worth is the one meant, also when it is billed.
    select * into receipt from goods_receipts
    where purchase_order_id = purchase.id and (status = 'approved' or bill_of_receipt(id) is not null)
      and exists (select from goods_receipt_items where goods_receipt_id = goods_receipts.id and accepted_qty > 0)
    order by abs(receipt_worth(id) - bill.total_amount), bill_of_receipt(id) is not null, receipt_date, id
    limit 1 for no key update;
    if not found then
      raise exception '% has no approved goods receipt to bill.', purchase.po_number;
    elsif bill_of_receipt(receipt.id) is not null then
      raise exception '% is already billed as %, and this invoice comes nearest to it. Bill another delivery from its own receipt.',
        receipt.grn_number, bill_of_receipt(receipt.id);
    end if;
    received := receipt_worth(receipt.id);
    agreed := (abs(purchase.total_amount - received) < 0.01)::integer + (received = bill.total_amount)::integer
      + (abs(purchase.total_amount - bill.total_amount) < 0.01)::integer;
    bill.match_status := case agreed when 3 then 'matched' when 0 then 'mismatch' else 'partial' end;
  end if;
  bill.payment_terms_days := coalesce((data ->> 'payment_terms_days')::integer, nullif(purchase.payment_terms_days, 0), 30);
  if bill.total_amount >= coalesce(
    (select nullif(vendor_bill_approval_threshold, 0) from company_settings where company_id = paper.company_id), 50000) then
    bill.approval_status := 'pending';
  end if;

  insert into vendor_bills (company_id, bill_number, supplier_id, supplier_invoice_number, supplier_invoice_date, purchase_order_id,
    goods_receipt_id, document_id, bill_date, due_date, payment_terms_days, subtotal, tax_amount, total_amount, status,
    approval_status, match_status, source)
  values (paper.company_id, next_bill_number(paper.company_id, internal.sales_date(paper.company_id, now())), bill.supplier_id,
    bill.supplier_invoice_number, bill.supplier_invoice_date, purchase.id, receipt.id, paper.id, bill.bill_date,
    coalesce(nullif(data ->> 'due_date', '')::date, bill.bill_date + bill.payment_terms_days), bill.payment_terms_days, bill.subtotal,
    bill.tax_amount, bill.total_amount, case when bill.approval_status is null then 'unpaid' else 'pending_approval' end,
    bill.approval_status, bill.match_status, 'document_ai')
  returning * into bill;
  insert into vendor_bill_items (vendor_bill_id, description, sku, quantity, unit, unit_price, tax_percent, line_total)
  select bill.id, coalesce(nullif(description, ''), 'Item'), sku, coalesce(quantity, 1), coalesce(unit, 'pcs'),
    coalesce(unit_price, 0), coalesce(tax_percent, 0), round(coalesce(line_total, total, amount, coalesce(quantity, 1) * unit_price, 0), 2)
  from jsonb_to_recordset(coalesce(data -> 'line_items', '[]')) as line (description text, sku text, quantity numeric, unit text,
    unit_price numeric, tax_percent numeric, line_total numeric, total numeric, amount numeric);
  update goods_receipts set vendor_bill_id = bill.id where id = receipt.id;

  if bill.match_status = 'mismatch' then
    perform raise_mismatch_task(bill, purchase.total_amount, received);
  end if;
  if bill.status = 'pending_approval' then
    perform ask_bill_approvers(bill);
  else
    journal := create_vendor_bill_journal(bill.company_id, bill.id, bill.total_amount);
    if journal ? 'error' then
      raise exception '%', journal ->> 'error';
    end if;
  end if;
  perform evaluate_task_triggers(bill.company_id, 'vendor_bill.created', 'vendor_bill', bill.id,
    jsonb_build_object('bill_number', bill.bill_number));
  perform resolve_task_triggers(bill.company_id, 'vendor_bill.created', 'vendor_bill', bill.id);
  update document_uploads
  set status = 'posted', posted_to_table = 'vendor_bills', posted_record_id = bill.id, posted_at = now() where id = paper.id;
  return jsonb_strip_nulls(jsonb_build_object('success', true, 'linkedPO', purchase.po_number, 'linkedGRN', receipt.grn_number));
end $$;

-- Wakes whoever reads the documents.
create function announce_waiting_document() returns trigger language plpgsql as $$
begin
  notify documents_waiting;
  return null;
end $$;

create trigger announce_waiting_document after insert or update of status on document_uploads
for each row when (new.status = 'pending') execute function announce_waiting_document();
create index on document_uploads (created_at) where status = 'pending';
