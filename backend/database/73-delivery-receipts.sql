-- The office books a driver's cash once a cashier has settled it: a receipt for each invoice into the till, or into the bank for card
-- and transfer. The receipt names no invoice, which counts the payment from the doorstep on, and carries the payment's reference, by
-- which the customer's balance knows the two as one.
create function book_settled_cash() returns trigger language plpgsql as $$
declare
  receivable uuid;
  booked uuid[];
  has_no_account boolean;
begin
  select id into receivable from chart_of_accounts where company_id = new.company_id and account_code = '1210' and is_active;

  with receipts as (
    insert into transactions (company_id, operating_company_id, transaction_number, transaction_date, transaction_type,
      transaction_subtype, amount, deposit_amount, account_id, coa_id, contra_coa_id, customer_id, sales_order_id, payment_method,
      reference_number, description, narration, status, created_by)
    select company.id, coalesce(invoice.operating_company_id, default_operating_company_id),
      to_char(internal.next_number(company.id, 'cod_receipt'), '"RCT-COD-"FM999999900000'),
      internal.company_day(company.id, now()), 'receipt', 'customer_payment', cash.amount, cash.amount, account.id,
      account.coa_id, receivable, invoice.customer_id, new.sales_order_id, cash.payment_method, cash.reference_number,
      'Customer Receipt', invoice_number, 'completed', new.cod_settled_by
    from payments cash join invoices invoice on invoice.id = cash.invoice_id join companies company on company.id = invoice.company_id
    left join lateral (
      select * from accounts
      where company_id = company.id and is_active and account_type = case cash.payment_method when 'cash' then 'cash' else 'bank' end
      order by is_default desc, account_name limit 1
    ) account on true
    where cash.delivery_note_id = new.id and cash.status = 'completed' and not exists (
      select from transactions
      where customer_id = cash.entity_id and reference_number = cash.reference_number and narration = invoice_number
        and transaction_type = 'receipt' and status not in ('cancelled', 'reversed')
    )
    returning id, account_id
  )
  select array_agg(id), bool_or(account_id is null) into booked, has_no_account from receipts;
  if has_no_account then
    raise exception 'There is no account for this money yet. An accountant must add one: a cash account, or a bank account for card and transfer.';
  end if;
  perform internal.post_to_ledger(new.company_id, booked);
  return null;
end $$;

create trigger book_settled_cash after update of cod_settled on delivery_notes
for each row when (new.cod_settled and not old.cod_settled) execute function book_settled_cash();

-- The office books a sale when the customer has the goods: each invoice once, as owed and as earned. Until then a deposit stands
-- alone on the receivable account. The customer's time to pay begins then, too, unless another due date was agreed.
create function book_delivered_sale() returns trigger language plpgsql as $$
declare
  receivable uuid;
  earned uuid;
  booked uuid[];
begin
  update invoices set updated_at = now(), due_date = internal.company_day(new.company_id, now())
    + coalesce((select payment_terms_days from customers where id = new.customer_id), 30)
  where due_date is null and balance_due > 0 and id in (select id from internal.invoices_to_pay(new.id));

  select id into receivable from chart_of_accounts where company_id = new.company_id and account_code = '1210' and is_active;
  select id into earned from chart_of_accounts where company_id = new.company_id and account_code = '4100' and is_active;
  if receivable is null or earned is null then
    return null;
  end if;

  with sales as (
    insert into transactions (company_id, operating_company_id, transaction_number, transaction_date, transaction_type, amount, coa_id,
      contra_coa_id, customer_id, sales_order_id, invoice_id, description, status, created_by)
    select company.id, coalesce(invoice.operating_company_id, default_operating_company_id),
      to_char(internal.next_number(company.id, 'sale_journal'), '"JNL-SALE-"FM999999900000'),
      internal.company_day(company.id, now()), 'journal', total, receivable, earned, customer_id, new.id,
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
