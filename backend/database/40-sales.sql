-- Showroom sales: visits, the carts that belong to them, made-to-order items, and who may give which discount.

create table sales_opportunities (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  customer_id uuid references customers,
  assigned_salesman_id uuid references users,
  status text not null default 'open',
  stage text not null default 'enquiry',
  probability integer not null default 0,
  estimated_value numeric(14, 2) not null default 0,
  notes text,
  last_activity_date timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on sales_opportunities (company_id, customer_id, updated_at desc);
create index on sales_opportunities (company_id, assigned_salesman_id, updated_at desc);

create table sales_sessions (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  session_number text not null,
  customer_id uuid references customers,
  salesman_id uuid not null references users,
  salesman_worker_id uuid references wos_workers,
  assigned_by uuid references users,
  opportunity_id uuid references sales_opportunities on delete set null,
  location_type text not null default 'showroom',
  status text not null default 'active',
  outcome text,
  notes text,
  lost_reason text,
  lost_notes text,
  started_at timestamptz not null default now(),
  ended_at timestamptz,
  products_scanned integer not null default 0,
  products_added_to_bucket integer not null default 0,
  total_enquiry_value numeric(14, 2) not null default 0,
  is_revisit boolean not null default false,
  visit_number integer not null default 1,
  days_since_last_visit integer,
  revisit_reason text,
  updated_at timestamptz not null default now(),
  unique (company_id, session_number)
);
create index on sales_sessions (company_id, started_at desc, id);
create index on sales_sessions (company_id, status, started_at desc);
create index on sales_sessions (company_id, salesman_id, started_at desc);
create index on sales_sessions (company_id, salesman_worker_id, started_at desc);
create index on sales_sessions (company_id, customer_id, started_at desc);

alter table customer_visits add constraint customer_visits_session_id_fkey
  foreign key (session_id) references sales_sessions on delete set null;

create table custom_products (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  sku text,
  description text,
  supplier_id uuid references suppliers,
  cost_price numeric(14, 2) not null default 0,
  selling_price numeric(14, 2) not null default 0,
  estimated_delivery_days integer not null default 30,
  category_id uuid references product_categories,
  subcategory_id uuid references product_categories,
  material_id uuid references product_materials,
  finish_id uuid references product_finishes,
  specifications jsonb not null default '{}',
  created_by uuid references users,
  created_at timestamptz not null default now()
);
create index on custom_products (company_id, created_at desc);

create table discount_rules (
  company_id uuid not null references companies on delete cascade,
  label text,
  product_id uuid references products on delete cascade,
  category_id uuid references product_categories on delete cascade,
  supplier_id uuid references suppliers on delete cascade,
  min_discount_percent numeric(5, 2) not null default 0,
  max_discount_percent numeric(5, 2),
  is_active boolean not null default true
);
create index on discount_rules (company_id) where is_active;

create table sales_bucket (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  user_id uuid not null references users,
  session_id uuid references sales_sessions,
  customer_id uuid references customers,
  opportunity_id uuid references sales_opportunities on delete set null,
  product_id uuid references products,
  custom_product_id uuid references custom_products,
  is_custom boolean not null default false,
  product_name text not null,
  quantity integer not null check (quantity > 0),
  unit_price numeric(14, 2) not null check (unit_price >= 0),
  cost_price numeric(14, 2) not null default 0,
  discount_percent numeric(5, 2) not null default 0,
  discount_amount numeric(14, 2),
  line_total numeric(14, 2),
  requires_approval boolean not null default false,
  min_discount_percent numeric(5, 2) not null default 0,
  max_discount_percent numeric(5, 2) not null default 100,
  floor_price numeric(14, 2) not null default 0,
  status text not null default 'active',
  metadata jsonb not null default '{}',
  approval_instance_id uuid references approval_instances on delete set null,
  expires_at timestamptz not null default now() + interval '7 days',
  created_at timestamptz not null default now()
);
create index on sales_bucket (company_id, user_id, session_id) where status = 'active';
create index on sales_bucket (company_id, customer_id, created_at desc);
create index on sales_bucket (user_id, product_id, created_at desc);
create index on sales_bucket (approval_instance_id);

create table product_enquiry_logs (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  session_id uuid references sales_sessions,
  opportunity_id uuid references sales_opportunities on delete set null,
  customer_id uuid references customers,
  user_id uuid references users,
  product_id uuid references products,
  custom_product_id uuid references custom_products,
  action text not null,
  scan_type text,
  quantity_enquired integer not null default 1,
  unit_price_at_enquiry numeric(14, 2),
  created_at timestamptz not null default now()
);
create index on product_enquiry_logs (company_id, session_id, created_at);
create index on product_enquiry_logs (company_id, customer_id, created_at desc);

create table internal.product_search_logs (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  session_id uuid references sales_sessions,
  search_query text not null,
  search_type text not null default 'text',
  filters jsonb not null default '{}',
  results_count integer not null default 0,
  created_at timestamptz not null default now()
);

-- The largest discount that a user may give on a product: the most specific rule decides, else the product's own maximum,
-- else the role's. No answer in max_percent means no limit.
create function internal.sales_discount_limit(p_company_id uuid, p_user_id uuid, p_product_id uuid,
                                     out min_percent numeric, out max_percent numeric)
language plpgsql stable as $$
declare
  product products;
begin
  select * into product from products where id = p_product_id and company_id = p_company_id;

  select r.min_discount_percent, r.max_discount_percent into min_percent, max_percent
  from discount_rules r
  where r.company_id = p_company_id and r.is_active
    and (r.product_id is null or r.product_id = product.id)
    and (r.category_id is null or r.category_id = product.category_id)
    and (r.supplier_id is null or r.supplier_id = product.supplier_id)
  order by (r.product_id is not null)::int * 3 + (r.category_id is not null)::int * 2 + (r.supplier_id is not null)::int * 2 desc,
           r.max_discount_percent, r.min_discount_percent
  limit 1;
  if found then
    return;
  end if;

  min_percent := 0;
  max_percent := nullif(product.max_discount_percent, 0);
  if max_percent is null then
    select nullif(max(p.max_discount_percent), 0) into max_percent
    from users u
    join qr_scan_permissions p on p.role_id = u.role_id and p.company_id = u.company_id and p.is_active
    where u.id = p_user_id and u.company_id = p_company_id;
  end if;
end $$;

-- Every way to write a cart line ends here: it begins in a running session or in none, the discount stays within the line, the
-- total follows, and a line sold below the price that its limit leaves is marked for approval. The limit counts from the selling price, also on a line sold from the MRP.
create function price_sales_line() returns trigger
language plpgsql as $$
declare
  gross numeric := round(new.unit_price * new.quantity, 2);
  list_price numeric;
  lowest numeric;
  allowed record;
begin
  if tg_op = 'INSERT' then
    if exists (select from sales_sessions where id = new.session_id and status <> 'active') then
      raise exception 'This session has ended. Choose the customer again; for a walk-in, press "Reopen" in My Sessions.';
    end if;
    -- The front desk may have linked the session to a customer since the phone read it, so the session's customer wins.
    new.customer_id := coalesce((select customer_id from sales_sessions where id = new.session_id), new.customer_id);
  end if;
  if new.discount_amount is null
     or (tg_op = 'UPDATE' and new.discount_amount = old.discount_amount and new.discount_percent <> old.discount_percent) then
    new.discount_amount := round(gross * new.discount_percent / 100, 2);
  end if;
  new.discount_amount := greatest(0, least(new.discount_amount, gross));
  new.discount_percent := case when gross > 0 then round(new.discount_amount / gross * 100, 2) else 0 end;
  new.line_total := gross - new.discount_amount;

  select * into allowed from internal.sales_discount_limit(new.company_id, new.user_id, new.product_id);
  select nullif(selling_price, 0) into list_price from products where id = new.product_id;
  list_price := coalesce(list_price, new.unit_price);
  lowest := list_price * (1 - coalesce(allowed.max_percent, 100) / 100);

  new.min_discount_percent := coalesce(allowed.min_percent, 0);
  new.max_discount_percent := case
    when allowed.max_percent is null or new.unit_price = 0 then 100
    when new.unit_price = list_price then allowed.max_percent
    else greatest(0, trunc((new.unit_price - lowest) / new.unit_price * 100, 2))
  end;
  new.floor_price := round(lowest, 2);
  -- A difference of a cent comes from rounding and needs no approval.
  new.requires_approval := new.line_total + 0.01 < round(lowest * new.quantity, 2);
  return new;
end $$;

create trigger price_sales_line before insert or update of user_id, quantity, unit_price, discount_percent, discount_amount
on sales_bucket for each row execute function price_sales_line();

-- A discount that a manager has approved for this line needs no second approval, unless it was raised since.
create function internal.sales_line_needs_approval(line sales_bucket) returns boolean
language sql stable as $$
  select line.requires_approval and not exists (
    select from approval_instances workflow
    cross join jsonb_array_elements(coalesce(workflow.metadata -> 'items', '[]')) item
    where workflow.id = line.approval_instance_id and workflow.status = 'approved'
      and item ->> 'id' = line.id::text and (item ->> 'discount')::numeric >= line.discount_percent
  )
$$;
