-- Guided procedures. The app reads the published ones; their runs belong to the assistant service.

create table sops (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  sop_key text not null,
  version integer not null default 1,
  title text not null,
  description text,
  steps jsonb not null default '[]',
  expected_minutes integer,
  allowed_ai_skills text[],
  status text not null default 'draft',
  is_active boolean not null default true,
  unique (company_id, sop_key, version)
);

-- Whose job a procedure is. One without a row is everybody's.
create table assistant.sop_roles (
  sop_id uuid primary key references sops on delete cascade,
  role_names text[] not null
);

-- The other roles may read a procedure, but not run it.
create table assistant.guided_roles (role_id uuid primary key references roles on delete cascade);

create table assistant.sop_executions (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  sop_id uuid not null references sops on delete cascade,
  sop_key text not null,
  subject_type text not null,
  subject_id text not null,
  subject_label text,
  assignee_id uuid not null references users on delete cascade,
  status text not null default 'in_progress' check (status in ('in_progress', 'completed', 'cancelled')),
  steps_snapshot jsonb not null,
  step_states jsonb not null default '{}',
  useful text check (useful in ('yes', 'somewhat', 'no')),
  comment text,
  started_at timestamptz not null default now(),
  completed_at timestamptz
);

-- A subject is in one run of a procedure at a time.
create unique index on assistant.sop_executions (company_id, sop_key, subject_type, subject_id) where status = 'in_progress';
create index on assistant.sop_executions (assignee_id, status);
