-- The functional modules of the business system, and which of them a company uses.

create table modules (
  id text primary key,
  name text not null,
  category text not null,
  icon text,
  display_order int not null default 0,
  is_active boolean not null default true,
  -- Every company has these, and cannot switch them off.
  is_core boolean not null default false,
  dependencies text[] not null default '{}',
  ai_features text[] not null default '{}',
  sidebar_config jsonb
);
create index on modules (category, display_order);

create table company_modules (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  module_id text not null references modules,
  enabled boolean not null default true,
  enabled_at timestamptz default now(),
  enabled_by uuid,
  disabled_at timestamptz,
  disabled_by uuid,
  unique (company_id, module_id)
);

create table business_models (
  id text primary key,
  name text not null,
  is_active boolean not null default true,
  display_order int not null default 0,
  default_modules text[] not null default '{}',
  ai_features text[] not null default '{}'
);

create table company_business_models (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  business_model_id text not null references business_models,
  is_primary boolean not null default false,
  unique (company_id, business_model_id)
);

create function get_company_enabled_modules(p_company_id uuid)
returns table (module_id text, name text, category text, icon text, display_order int)
language sql stable as $$
  select m.id, m.name, m.category, m.icon, m.display_order
  from company_modules c join modules m on m.id = c.module_id
  where c.company_id = p_company_id and c.enabled and m.is_active
  order by m.display_order, m.id
$$;

create function get_company_business_models(p_company_id uuid)
returns table (business_model_id text, name text, is_primary boolean, ai_features text[])
language sql stable as $$
  select b.id, b.name, c.is_primary, b.ai_features
  from company_business_models c join business_models b on b.id = c.business_model_id
  where c.company_id = p_company_id
  order by c.is_primary desc, b.display_order, b.id
$$;

create function check_module_dependencies(p_company_id uuid, p_module_id text)
returns table (dependency_id text, dependency_name text, is_enabled boolean)
language sql stable as $$
  select needed.id, coalesce(d.name, needed.id), coalesce(c.enabled, false)
  from modules m
  cross join unnest(m.dependencies) with ordinality as needed (id, place)
  left join modules d on d.id = needed.id
  left join company_modules c on c.company_id = p_company_id and c.module_id = needed.id
  where m.id = p_module_id
  order by needed.place
$$;

-- The core modules and those that the business model begins with.
create function initialize_company_modules(p_company_id uuid, p_business_model_id text)
returns void language sql as $$
  insert into company_modules (company_id, module_id)
  select p_company_id, m.id
  from modules m
  where m.is_active and (
    m.is_core or m.id in (select unnest(default_modules) from business_models where id = p_business_model_id)
  )
  on conflict (company_id, module_id)
  do update set enabled = true, enabled_at = now(), disabled_at = null, disabled_by = null
  where not company_modules.enabled
$$;
