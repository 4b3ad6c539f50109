-- The catalogue, who supplies it, and where it is in stock.

create table supplier_groups (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  code text,
  name text not null,
  description text,
  operating_company_id uuid,
  is_active boolean not null default true,
  created_by uuid,
  updated_at timestamptz not null default now()
);
create index on supplier_groups (company_id, name);

create table suppliers (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  code text,
  name text not null,
  supplier_type text not null default 'external_vendor',
  supplier_group_id uuid references supplier_groups,
  contact_person text,
  email text,
  phone text,
  alternate_phone text,
  address text,
  city text,
  state text,
  postal_code text,
  country text default 'UAE',
  latitude numeric,
  longitude numeric,
  formatted_address text,
  geocoded_at timestamptz,
  tax_id text,
  payment_terms_days int default 30,
  lead_time_days int default 7,
  currency text default 'AED',
  status text not null default 'active',
  rating int check (rating between 1 and 5),
  notes text,
  operating_company_id uuid,
  is_active boolean not null default true,
  is_deleted boolean not null default false,
  created_by uuid,
  updated_by uuid,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on suppliers (company_id, name);
create index on suppliers (supplier_group_id);
create unique index suppliers_company_code_unique on suppliers (company_id, code) where not is_deleted;

create table product_categories (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  slug text,
  parent_id uuid references product_categories,
  icon text default 'cube-outline',
  description text,
  default_hsn_code text,
  default_gst_rate numeric,
  allowed_material_groups text[],
  allowed_finish_groups text[],
  sort_order int not null default 0,
  is_active boolean not null default true
);
create index on product_categories (company_id, sort_order);
create index on product_categories (parent_id);

create table product_materials (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  description text,
  material_group text,
  cost_modifier numeric not null default 1,
  sort_order int not null default 0,
  is_active boolean not null default true
);
create index on product_materials (company_id, sort_order);

create table product_finishes (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  description text,
  finish_group text,
  cost_modifier numeric not null default 1,
  sort_order int not null default 0,
  is_active boolean not null default true
);
create index on product_finishes (company_id, sort_order);

create table product_styles (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  description text,
  is_active boolean not null default true
);
create index on product_styles (company_id, name);

create table product_sizes (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  category_id uuid references product_categories,
  dimensions jsonb not null default '{}',
  is_active boolean not null default true
);
create index on product_sizes (company_id, name);

create table product_price_tiers (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  min_price numeric not null default 0,
  max_price numeric,
  description text,
  is_active boolean not null default true
);
create index on product_price_tiers (company_id, min_price);

-- The tax codes that all companies share; level 1 holds the chapters.
create table hsn_codes (
  id uuid primary key default gen_random_uuid(),
  code text not null unique,
  description text not null,
  chapter text,
  chapter_name text,
  gst_rate numeric,
  unit text,
  level int not null default 1
);
create index on hsn_codes (level, code);

create table tax_configurations (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  tax_name text not null,
  tax_rate numeric not null,
  is_gst boolean not null default false,
  is_tds boolean not null default false,
  is_active boolean not null default true,
  created_at timestamptz not null default now()
);
create index on tax_configurations (company_id, created_at);

create table products (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  sku text,
  barcode text,
  description text,
  category text,
  subcategory text,
  brand text,
  category_id uuid references product_categories,
  material_id uuid references product_materials,
  finish_id uuid references product_finishes,
  style_id uuid references product_styles,
  size_id uuid references product_sizes,
  price_tier_id uuid references product_price_tiers,
  supplier_id uuid references suppliers,
  hsn_code text,
  tax_rate numeric default 0,
  cost_price numeric default 0,
  selling_price numeric default 0,
  mrp numeric default 0,
  max_discount_percent numeric default 0,
  image_url text,
  images jsonb default '[]',
  qr_code_url text,
  is_customizable boolean default false,
  config_schema jsonb default '{}',
  track_inventory boolean default true,
  low_stock_threshold int default 10,
  is_kit boolean not null default false,
  status text default 'active',
  is_deleted boolean not null default false,
  created_by uuid,
  updated_by uuid,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
-- The SKU of a deleted product can be used again.
create unique index products_company_sku_unique on products (company_id, sku) where not is_deleted;
create index on products (company_id, barcode);
create index on products (company_id, name, id) where not is_deleted;
create index on products (company_id, updated_at desc) where not is_deleted;
create index on products (category_id);
create index on products (supplier_id);

create table warehouses (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  code text,
  warehouse_type text not null default 'storage',
  address_line1 text,
  address_line2 text,
  city text,
  state text,
  postal_code text,
  country text default 'UAE',
  manager_id uuid references users,
  phone text,
  email text,
  is_default boolean not null default false,
  allows_negative_stock boolean not null default false,
  is_active boolean not null default true,
  created_by uuid,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create unique index warehouses_one_default on warehouses (company_id) where is_default;
create index on warehouses (company_id, name);

create table warehouse_stock (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  product_id uuid not null references products on delete cascade,
  warehouse_id uuid not null references warehouses on delete cascade,
  quantity_on_hand numeric not null default 0,
  -- Set by the office, for its orders. Nothing in the app or here reserves stock; a delivery only lowers it to what is left.
  quantity_reserved numeric not null default 0,
  quantity_available numeric generated always as (quantity_on_hand - quantity_reserved) stored,
  reorder_point numeric not null default 0,
  reorder_quantity numeric not null default 0,
  last_movement_at timestamptz,
  updated_at timestamptz not null default now(),
  unique (product_id, warehouse_id)
);
create index on warehouse_stock (company_id, product_id);
create index on warehouse_stock (warehouse_id);

create table inventory_movements (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  product_id uuid not null references products on delete cascade,
  warehouse_id uuid not null references warehouses on delete cascade,
  movement_type text not null,
  quantity numeric not null,
  quantity_before numeric,
  quantity_after numeric,
  reference_type text,
  unit_cost numeric not null default 0,
  notes text,
  created_by uuid references users,
  created_at timestamptz not null default now()
);
create index on inventory_movements (company_id, created_at desc);
create index on inventory_movements (product_id, created_at desc);

-- Every list that a product is described by, in one answer.
create function get_product_lookup_options(p_company_id uuid) returns json language sql stable as $$
  select json_build_object(
    'categories', (
      select coalesce(json_agg(to_jsonb(c) || jsonb_build_object('parent_name', p.name) order by c.sort_order, c.name), '[]')
      from product_categories c left join product_categories p on p.id = c.parent_id
      where c.company_id = p_company_id and c.is_active),
    'materials', (
      select coalesce(json_agg(m order by m.sort_order, m.name), '[]')
      from product_materials m where m.company_id = p_company_id and m.is_active),
    'finishes', (
      select coalesce(json_agg(f order by f.sort_order, f.name), '[]')
      from product_finishes f where f.company_id = p_company_id and f.is_active),
    'styles', (
      select coalesce(json_agg(s order by s.name), '[]')
      from product_styles s where s.company_id = p_company_id and s.is_active),
    'sizes', (
      select coalesce(json_agg(s order by s.name), '[]')
      from product_sizes s where s.company_id = p_company_id and s.is_active),
    'features', '[]'::json,
    'price_tiers', (
      select coalesce(json_agg(t order by t.min_price), '[]')
      from product_price_tiers t where t.company_id = p_company_id and t.is_active)
  )
$$;

-- Codes that begin with the query first, then those whose description holds it.
create function search_hsn_codes(p_query text, p_limit int default 50)
returns table (id uuid, code text, description text, chapter text, chapter_name text, gst_rate numeric, unit text, level int, full_path text)
language sql stable as $$
  select h.id, h.code, h.description, h.chapter, h.chapter_name, h.gst_rate, h.unit, h.level,
    concat_ws(' > ', nullif(h.chapter_name, h.description), h.description)
  from hsn_codes h
  where starts_with(h.code, p_query) or strpos(lower(h.description), lower(p_query)) > 0
  order by not starts_with(h.code, p_query), h.code
  limit p_limit
$$;
