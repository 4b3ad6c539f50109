-- What employees have to do.

create table tasks (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  title text not null,
  description text,
  status text not null default 'todo',
  priority text not null default 'medium',
  due_date timestamptz,
  assigned_to uuid references users on delete set null,
  assigned_by uuid references users on delete set null,
  created_by uuid references users on delete set null,
  task_type text,
  entity_type text,
  entity_id uuid,
  metadata jsonb not null default '{}',
  is_deleted boolean not null default false,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on tasks (company_id, assigned_to, created_at desc) where not is_deleted;
create index on tasks (company_id, assigned_by, created_at desc) where not is_deleted;
create index on tasks (company_id, assigned_to, due_date) where not is_deleted;
create index on tasks (entity_id);
