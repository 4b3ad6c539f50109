-- Typed text is looked for anywhere within these columns. Without these indexes each search would read the whole table.
create extension if not exists pg_trgm;

create index customers_search on customers
  using gin (name gin_trgm_ops, code gin_trgm_ops, phone gin_trgm_ops, email gin_trgm_ops, company_name gin_trgm_ops);
create index products_search on products using gin (name gin_trgm_ops, sku gin_trgm_ops);
create index suppliers_search on suppliers using gin (name gin_trgm_ops, code gin_trgm_ops);
create index quotes_search on quotes using gin (quote_number gin_trgm_ops, customer_name gin_trgm_ops);
create index sales_orders_search on sales_orders using gin (order_number gin_trgm_ops);
create index invoices_search on invoices using gin (invoice_number gin_trgm_ops, customer_name gin_trgm_ops);
create index transactions_search on transactions
  using gin (transaction_number gin_trgm_ops, reference_number gin_trgm_ops, description gin_trgm_ops);
create index shadow_ledger_entries_search on shadow_ledger_entries
  using gin (account_name gin_trgm_ops, account_code gin_trgm_ops, narration gin_trgm_ops, party_name gin_trgm_ops);
create index crm_leads_search on crm_leads using gin (name gin_trgm_ops, company_name gin_trgm_ops, phone gin_trgm_ops);
