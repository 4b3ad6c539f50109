-- Both sides of the transactions that the office has written, as the ledger shows them. The phones write their own.
-- A sale's tax is owed to the state and not earned.
create function internal.write_journals(p_company_id uuid, p_transaction_ids uuid[]) returns void language sql as $$
  with posted as (
    select t.*, to_char(transaction_date, 'YYYY-MM') as period, case when multi_entity_enabled then t.operating_company_id end as entity,
      to_char(transaction_date - interval '3 months', 'YYYY-') || to_char(transaction_date + interval '9 months', 'YY') as fiscal_year,
      coalesce(company.settings ->> 'currency', company.currency, 'AED') as money, invoice_number, order_number, vat.id as vat_id,
      case when vat.id is null then 0 else invoices.tax_amount end as tax
    from unnest(p_transaction_ids) given(id) join transactions t on t.id = given.id join companies company on company.id = t.company_id
    left join invoices on invoices.id = t.invoice_id left join sales_orders on sales_orders.id = t.sales_order_id
    left join chart_of_accounts vat on vat.company_id = t.company_id and vat.account_code = '2500' and vat.is_active
      and t.transaction_type = 'journal' and invoices.tax_amount > 0
    where t.company_id = p_company_id and t.status = 'completed' and t.coa_id is not null
      and not exists (select from shadow_journals where company_id = p_company_id and journal_number = 'SJ-' || t.transaction_number)
  ),
  journals as (
    insert into shadow_journals (id, company_id, operating_company_id, journal_number, journal_type, description, transaction_date,
      posting_date, period, fiscal_year, source_document_type, source_document_id, source_document_number, total_debit, total_credit,
      currency, created_by)
    select id, company_id, entity, 'SJ-' || transaction_number,
      case transaction_type when 'transfer' then 'contra' when 'journal' then 'general' else transaction_type end, description,
      transaction_date, transaction_date, period, fiscal_year,
      case when invoice_id is not null then 'invoice' when sales_order_id is not null then 'sales_order' end,
      coalesce(invoice_id, sales_order_id), coalesce(invoice_number, order_number), amount, amount, money, created_by
    from posted
  )
  insert into shadow_ledger_entries (company_id, operating_company_id, journal_id, line_number, account_id, account_code, account_name,
    direction, amount, amount_base, currency, transaction_date, posting_date, period, fiscal_year, party_type, party_id, party_name,
    narration, created_by, created_at)
  select p_company_id, entity, posted.id, side, account.id, account_code, account_name,
    case when (side = 1) = (transaction_type in ('receipt', 'journal')) then 'debit' else 'credit' end, part, part, money,
    transaction_date, transaction_date, period, fiscal_year,
    case when customer_id is not null then 'customer' when supplier_id is not null then 'supplier' when employee_id is not null then 'employee' end,
    coalesce(customer_id, supplier_id, employee_id), coalesce(customers.name, suppliers.name, wos_workers.display_name),
    coalesce(narration, posted.description), posted.created_by, posted.created_at
  from posted
  cross join lateral (values (1, coa_id, amount), (2, contra_coa_id, amount - tax), (3, vat_id, tax)) line (side, on_account, part)
  join chart_of_accounts account on account.id = on_account
  left join customers on customers.id = customer_id left join suppliers on suppliers.id = supplier_id
  left join wos_workers on wos_workers.id = employee_id
$$;

-- Carries the lines of these journals into the balances of their accounts, with the signs of the phones' postings: what is debited
-- goes up, and so does what a sale has earned. A bill takes its amount off the payables, since the phones add its payment to them, and
-- its tax off the tax that the company owes.
create function internal.add_to_balances(p_journal_ids uuid[]) returns void language plpgsql as $$
declare
  line record;
begin
  for line in
    select account_id, entry.operating_company_id,
      case when case source when 'vendor_bill' then direction = 'debit' and normal_balance = 'debit'
        else direction = 'debit' or direction = normal_balance end then amount else -amount end as change
    from shadow_ledger_entries entry join chart_of_accounts account on account.id = account_id
    where journal_id = any (p_journal_ids) order by account_id
  loop
    update chart_of_accounts set current_balance = coalesce(current_balance, 0) + line.change, updated_at = now()
    where id = line.account_id;
    if line.operating_company_id is not null then
      perform update_coa_oc_balance(line.account_id, line.operating_company_id, line.change, 'add');
    end if;
  end loop;
end $$;

-- Books transactions that the office has written, once.
create function internal.post_to_ledger(p_company_id uuid, p_transaction_ids uuid[]) returns void language plpgsql as $$
begin
  perform internal.write_journals(p_company_id, p_transaction_ids);
  perform internal.add_to_balances(p_transaction_ids);
end $$;
