-- Which quotes, orders and invoices count. Every figure asks here, so that Home, the CRM, the finance hub and the assistant
-- tell the same.

-- The quotes that can still become an order.
create function internal.quote_is_open(status text) returns boolean language sql immutable as $$
  select status in ('draft', 'revised', 'sent', 'viewed', 'accepted')
$$;

create function internal.order_counts(status text) returns boolean language sql immutable as $$
  select status <> 'cancelled'
$$;

create function internal.invoice_counts(status text) returns boolean language sql immutable as $$
  select status not in ('draft', 'cancelled', 'refunded')
$$;

create function internal.invoice_is_late(status text, due_date date, today date) returns boolean language sql immutable as $$
  select status = 'overdue' or status in ('unpaid', 'partial') and due_date < today
$$;

-- Of the invoices that count, those by which something was sold.
create function internal.invoice_sells(status text, invoice_type text) returns boolean language sql immutable as $$
  select internal.invoice_counts(status) and invoice_type <> 'credit_note'
$$;
