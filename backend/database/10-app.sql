-- Companies, their employees, and what each role may see.

create table companies (
  id uuid primary key default gen_random_uuid(),
  company_name text not null,
  company_code text unique,
  logo_url text,
  industry text,
  address_line1 text,
  address_line2 text,
  city text,
  state text,
  postal_code text,
  country text,
  phone text,
  email text,
  website text,
  tax_id text,
  registration_number text,
  latitude numeric,
  longitude numeric,
  currency text,
  timezone text,
  fiscal_year_start int check (fiscal_year_start between 1 and 12),
  status text not null default 'active',
  settings jsonb not null default '{}',
  multi_entity_enabled boolean not null default false,
  default_operating_company_id uuid,
  ai_context jsonb,
  onboarding_completed boolean,
  onboarding_data jsonb,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);

-- The company's time zone. The office may leave it empty: then it is Dubai's.
create function internal.company_zone(p_company_id uuid) returns text language sql stable as $$
  select coalesce(nullif(trim(timezone), ''), 'Asia/Dubai') from companies where id = p_company_id
$$;

-- The day that the company's clock shows at a moment.
create function internal.company_day(p_company_id uuid, p_moment timestamptz) returns date language sql stable as $$
  select (p_moment at time zone internal.company_zone(p_company_id))::date
$$;

create table roles (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  display_name text,
  unique (company_id, name)
);

-- The employees' accounts. E-mail address and `cognito_sub` need not be unique: the app refuses a sign-in that fits several
-- accounts.
create table users (
  id uuid primary key default gen_random_uuid(),
  company_id uuid references companies,
  role_id uuid references roles,
  email text not null,
  name text,
  full_name text generated always as (name) stored,
  phone text,
  avatar_url text,
  status text not null default 'active',
  is_deleted boolean not null default false,
  is_verified boolean not null default false,
  cognito_sub text,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on users (cognito_sub, created_at);
create index on users (company_id, name);
create index on users (role_id);
create index on users (lower(email));

-- Roles by name, for finding everybody who holds one.
create table user_roles (
  company_id uuid not null references companies on delete cascade,
  user_id uuid not null references users on delete cascade,
  role_name text not null,
  primary key (user_id, company_id, role_name)
);
create index on user_roles (company_id, role_name);

create table business_config (
  company_id uuid primary key references companies on delete cascade,
  business_models jsonb not null default '[]'
);

create table mobile_navigation_configs (
  company_id uuid not null references companies on delete cascade,
  role_id uuid not null references roles on delete cascade,
  enabled_tabs text[],
  dashboard_persona_id text,
  dashboard_persona jsonb,
  primary key (company_id, role_id)
);

create table mobile_screen_permissions (
  company_id uuid not null references companies on delete cascade,
  role_id uuid not null references roles on delete cascade,
  screen_name text not null,
  can_view boolean not null default false,
  can_create boolean not null default false,
  can_edit boolean not null default false,
  can_delete boolean not null default false,
  can_approve boolean not null default false,
  data_scope text default 'all',
  allowed_features text[]
);
create unique index on mobile_screen_permissions (company_id, role_id, lower(screen_name));

create table qr_scan_permissions (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  role_id uuid not null references roles on delete cascade,
  role_name text,
  can_see_cost_price boolean default false,
  can_see_margin boolean default false,
  can_see_supplier boolean default false,
  can_see_warehouse_location boolean default true,
  can_see_bin_location boolean default true,
  can_see_quantity_details boolean default true,
  can_see_reserved_quantity boolean default false,
  can_see_category boolean default true,
  can_see_brand boolean default true,
  can_see_material boolean default false,
  can_see_finish boolean default false,
  can_see_style boolean default false,
  can_see_size boolean default false,
  can_see_description boolean default true,
  can_see_hsn_tax boolean default false,
  can_see_images boolean default true,
  can_view_details boolean default false,
  can_adjust_stock boolean default false,
  can_transfer_stock boolean default false,
  can_edit_product boolean default false,
  can_add_to_bucket boolean default false,
  can_apply_discount boolean default false,
  max_discount_percent numeric default 0,
  can_sell_from_mrp boolean default false,
  context_overrides jsonb,
  is_active boolean not null default true
);
create unique index on qr_scan_permissions (company_id, role_id) where is_active;

create table push_tokens (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references users on delete cascade,
  company_id uuid not null references companies on delete cascade,
  expo_push_token text not null,
  device_platform text not null,
  device_name text,
  app_version text,
  is_active boolean not null default true,
  updated_at timestamptz not null default now(),
  unique (user_id, device_platform)
);

-- The last number that a company has handed out, per kind of record.
create table number_sequences (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  sequence_type text not null,
  prefix text,
  current_number bigint default 0,
  padding integer not null default 5,
  updated_at timestamptz not null default now(),
  unique (company_id, sequence_type)
);

-- Answers the next number of a sequence. A second transaction that asks for one waits until the first has ended, so no number
-- comes twice.
create function internal.next_number(p_company_id uuid, p_sequence_type text) returns bigint language sql as $$
  insert into number_sequences as counter (company_id, sequence_type, current_number)
  values (p_company_id, p_sequence_type, 1)
  on conflict (company_id, sequence_type) do update
    set current_number = coalesce(counter.current_number, 0) + 1, updated_at = now()
  returning current_number
$$;

-- The same behind a prefix, such as CUS-00042. Passes over numbers that this column holds already, since the office may have typed one or
-- imported thousands, and a taken one would be refused at each new try. The steps double, which is quick and may leave a gap as large as
-- the import.
create function internal.next_code(p_company_id uuid, p_sequence_type text, p_prefix text, p_table text, p_column text) returns text
language plpgsql as $$
declare
  number bigint := internal.next_number(p_company_id, p_sequence_type);
  step bigint := 1;
  code text;
  taken boolean;
begin
  loop
    code := p_prefix || to_char(number, 'FM999999900000');
    execute format('select exists (select from %I where company_id = $1 and %I = $2)', p_table, p_column)
      into taken using p_company_id, code;
    exit when not taken;
    number := number + step;
    step := step * 2;
  end loop;
  if step > 1 then
    update number_sequences set current_number = number where company_id = p_company_id and sequence_type = p_sequence_type;
  end if;
  return code;
end $$;
