-- The office books a driver's cash once a cashier has settled it: a receipt for each invoice into the till, or into the bank for card
-- and transfer. The receipt names no invoice, which counts the payment from the doorstep on, and carries the payment's reference, by
-- which the customer's balance knows the two as one.
create function book_settled_cash(p_note_id uuid) returns void language plpgsql as $$
declare
  note delivery_notes;
  receivable uuid;
  booked uuid[];
begin
  -- A payment that was held up on the phone can arrive in the very moment of the settlement.
  select * into note from delivery_notes where id = p_note_id for no key update;
  if not note.cod_settled then
    return;
  end if;
  select id into receivable from chart_of_accounts where company_id = note.company_id and account_code = '1210' and is_active;

  with receipts as (
    insert into transactions (company_id, operating_company_id, transaction_number, transaction_date, transaction_type,
      transaction_subtype, amount, deposit_amount, account_id, coa_id, contra_coa_id, customer_id, sales_order_id, payment_method,
      reference_number, description, narration, status, created_by)
    select company.id, coalesce(invoice.operating_company_id, default_operating_company_id),
      to_char(next_number(company.id, 'cod_receipt'), '"RCT-COD-"FM999999900000'),
      (now() at time zone company_zone(company.id))::date, 'receipt', 'customer_payment', cash.amount, cash.amount, account.id,
      account.coa_id, receivable, invoice.customer_id, note.sales_order_id, cash.payment_method, cash.reference_number,
      'Customer Receipt', invoice_number, 'completed', note.cod_settled_by
    from payments cash join invoices invoice on invoice.id = cash.invoice_id join companies company on company.id = invoice.company_id
    left join lateral (
      select * from accounts
      where company_id = company.id and is_active and account_type = case cash.payment_method when 'cash' then 'cash' else 'bank' end
      order by is_default desc, account_name limit 1
    ) account on true
    where cash.delivery_note_id = note.id and cash.status = 'completed' and not exists (
      select from transactions
      where customer_id = cash.entity_id and reference_number = cash.reference_number and narration = invoice_number
        and transaction_type = 'receipt' and status not in ('cancelled', 'reversed')
    )
    returning id
  )
  select array_agg(id) into booked from receipts;
  perform internal.post_to_ledger(note.company_id, booked);
end $$;

create function book_settled_note() returns trigger language plpgsql as $$
begin
  perform book_settled_cash(new.id);
  return null;
end $$;

create trigger book_settled_note after update of cod_settled on delivery_notes
for each row when (new.cod_settled and not old.cod_settled) execute function book_settled_note();

create function book_late_payment() returns trigger language plpgsql as $$
begin
  perform book_settled_cash(new.delivery_note_id);
  return null;
end $$;

-- Named to run after `count_delivery_payment`: whoever locks both takes the invoice before the note.
create trigger late_payment_is_booked after insert on payments
for each row when (new.delivery_note_id is not null) execute function book_late_payment();

-- The office books a sale when the customer has the goods: each invoice once, as owed and as earned. Until then a deposit stands
-- alone on the receivable account.
create function book_delivered_sale() returns trigger language plpgsql as $$
declare
  receivable uuid;
  earned uuid;
  booked uuid[];
begin
  select id into receivable from chart_of_accounts where company_id = new.company_id and account_code = '1210' and is_active;
  select id into earned from chart_of_accounts where company_id = new.company_id and account_code = '4100' and is_active;
  if receivable is null or earned is null then
    return null;
  end if;

  with sales as (
    insert into transactions (company_id, operating_company_id, transaction_number, transaction_date, transaction_type, amount, coa_id,
      contra_coa_id, customer_id, sales_order_id, invoice_id, description, status, created_by)
    select company.id, coalesce(invoice.operating_company_id, default_operating_company_id),
      to_char(next_number(company.id, 'sale_journal'), '"JNL-SALE-"FM999999900000'),
      (now() at time zone company_zone(company.id))::date, 'journal', total, receivable, earned, customer_id, new.id,
      invoice.id, 'Sale ' || invoice_number, 'completed', invoice.created_by
    from internal.invoices_to_pay(new.id) invoice join companies company on company.id = invoice.company_id
    where invoice.status <> 'draft' and total > 0
      and not exists (select from transactions where invoice_id = invoice.id and transaction_type = 'journal')
    returning id
  )
  select array_agg(id) into booked from sales;
  perform internal.post_to_ledger(new.company_id, booked);
  return null;
end $$;

create trigger book_delivered_sale after update of status on sales_orders
for each row when (new.status = 'delivered' and old.status <> 'delivered') execute function book_delivered_sale();
