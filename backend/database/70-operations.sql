-- What employees have to do.

-- How a company presents a kind of work, and what it asks for as evidence.
create table internal.capability_presentations (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  capability text not null,
  label text,
  icon text,
  color text,
  screen_route text,
  sop_binding text,
  evidence_requirements jsonb not null default '[]',
  entity_types text[] not null default '{}',
  unique (company_id, capability)
);

create function get_capability_presentation(p_company_id uuid, p_capability text) returns jsonb language sql stable as $$
  select to_jsonb(declared) - 'id' - 'company_id' from internal.capability_presentations declared
  where company_id = p_company_id and capability = p_capability
$$;

create table task_templates (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  description text,
  task_type text,
  category text,
  priority text not null default 'medium',
  checklist text[] not null default '{}',
  due_date_offset_hours numeric,
  is_active boolean not null default true
);

create table standard_operating_procedures (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  title text not null,
  content text,
  category text,
  department text,
  is_current boolean not null default true,
  is_archived boolean not null default false
);

create table task_trigger_rules (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  rule_name text not null,
  description text,
  trigger_event text not null,
  entity_type text not null,
  -- What the event's payload must contain.
  condition_json jsonb,
  task_template_id uuid references task_templates,
  -- Holds over the template: title and description (with {placeholders} of the payload), priority, task_type, capability,
  -- resolves_on (the event that closes the task) and open_while (the statuses of a goods receipt in which it has work left).
  custom_task_config jsonb,
  auto_assign_to_role_id uuid references roles on delete set null,
  auto_assign_to_user_id uuid references users on delete set null,
  delay_hours numeric default 0,
  due_date_offset_hours numeric,
  is_active boolean default true
);
create index on task_trigger_rules (company_id, trigger_event);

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
  created_at timestamptz not null default now()
);
create index on tasks (company_id, assigned_to, created_at desc) where not is_deleted;
create index on tasks (company_id, assigned_by, created_at desc) where not is_deleted;
create index on tasks (company_id, assigned_to, due_date) where not is_deleted;
create index on tasks (entity_id);

-- What a rule has raised: an event that is reported again raises nothing more.
create table internal.raised_tasks (
  task_id uuid primary key references tasks on delete cascade deferrable initially deferred,
  rule_id uuid not null references task_trigger_rules on delete cascade,
  entity_id uuid not null,
  -- A delayed task joins the work list at this time.
  starts_at timestamptz not null,
  unique (rule_id, entity_id)
);

create table task_activities (
  id uuid primary key default gen_random_uuid(),
  task_id uuid not null references tasks on delete cascade,
  activity_type text not null,
  comment text,
  created_by uuid references users on delete set null,
  created_at timestamptz not null default now()
);
create index on task_activities (task_id);

create table task_checklist_items (
  id uuid primary key default gen_random_uuid(),
  task_id uuid not null references tasks on delete cascade,
  item_text text not null,
  is_required boolean not null default false,
  sort_order integer not null default 0,
  is_completed boolean not null default false,
  completed_at timestamptz
);
create index on task_checklist_items (task_id);

create table task_comments (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  task_id uuid not null references tasks on delete cascade,
  content text not null,
  parent_comment_id uuid references task_comments on delete set null,
  mentions jsonb not null default '[]',
  is_edited boolean not null default false,
  user_id uuid references users on delete set null,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on task_comments (task_id);

create table task_attachments (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  task_id uuid not null references tasks on delete cascade,
  file_name text not null,
  file_size bigint,
  file_type text,
  storage_path text,
  uploaded_by uuid references users on delete set null,
  created_at timestamptz not null default now()
);
create index on task_attachments (task_id);
