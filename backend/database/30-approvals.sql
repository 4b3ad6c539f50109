-- Requests that somebody must allow, level by level, and the notices that wait for each employee.

create table approval_rules (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies (id) on delete cascade,
  name text not null,
  conditions jsonb not null default '[]',
  levels jsonb not null default '[]',
  notify_on_submit boolean not null default true,
  allow_self_approval boolean not null default true,
  require_comments boolean not null default false,
  is_active boolean not null default true,
  priority integer not null default 100
);
create index on approval_rules (company_id, priority) where is_active;

create table approval_instances (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies (id) on delete cascade,
  source_type text not null,
  source_id uuid,
  rule_id uuid references approval_rules (id) on delete set null,
  rule_name text,
  status text not null default 'in_progress'
    check (status in ('pending', 'in_progress', 'approved', 'rejected', 'cancelled')),
  current_level integer not null default 1,
  total_levels integer not null default 1,
  summary jsonb not null default '{}',
  metadata jsonb not null default '{}',
  submitted_by uuid references users (id) on delete set null,
  submitted_at timestamptz not null default now(),
  completed_at timestamptz,
  final_action text
);
create index on approval_instances (source_id, submitted_at);
create index on approval_instances (company_id, submitted_by, submitted_at);

create table approval_steps (
  id uuid primary key default gen_random_uuid(),
  instance_id uuid not null references approval_instances (id) on delete cascade,
  level integer not null,
  level_name text,
  assigned_to uuid[] not null default '{}',
  status text not null default 'pending' check (status in ('pending', 'approved', 'rejected', 'cancelled')),
  required_approvals integer not null default 1,
  current_approvals integer not null default 0,
  actions jsonb not null default '[]',
  assigned_at timestamptz not null default now(),
  due_at timestamptz,
  completed_at timestamptz,
  unique (instance_id, level)
);
create index on approval_steps using gin (assigned_to) where status = 'pending';

create table inbox_items (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies (id) on delete cascade,
  user_id uuid not null references users (id) on delete cascade,
  source_user_id uuid references users (id) on delete set null,
  type text not null,
  title text not null,
  message text,
  description text,
  entity_type text,
  entity_id uuid,
  priority integer,
  action_required boolean not null default false,
  action_type text,
  status text default 'unread',
  read_at timestamptz,
  archived_at timestamptz,
  acted_at timestamptz,
  metadata jsonb not null default '{}',
  created_at timestamptz not null default now()
);
create index on inbox_items (user_id, company_id, created_at desc);
create index on inbox_items (user_id, company_id) where status = 'unread';
create index on inbox_items (entity_id);

-- The phones follow their own notices.
do $$
begin
  if not exists (select from pg_publication where pubname = 'supabase_realtime') then
    create publication supabase_realtime;
  end if;
  alter publication supabase_realtime add table inbox_items;
end
$$;

-- The answer of a procedure that refuses.
create function internal.refusal(reason text) returns jsonb language sql immutable as $$
  select jsonb_build_object('success', false, 'message', reason, 'workflow_complete', false)
$$;

-- An approver's decision: records it, then leaves the level open for more approvals, opens the next level or closes the
-- request. The request's row is locked first, so that decisions of two approvers follow one another, and before it the record
-- that it is about: whoever settles that one takes them in this order.
create function approval_take_action_atomic(
  p_step_id uuid,
  p_user_id uuid,
  p_action text,
  p_action_record jsonb,
  p_next_step jsonb default null
) returns jsonb language plpgsql as $$
declare
  record_id uuid;
  request approval_instances;
  step approval_steps;
  level_closed boolean;
  request_closed boolean;
begin
  if p_action is null or p_action not in ('approve', 'reject') then
    return internal.refusal('Unknown action');
  end if;

  select i.source_id into record_id from approval_instances i join approval_steps s on s.instance_id = i.id where s.id = p_step_id;
  perform from quotes where id = record_id for no key update;
  perform from wos_leave_applications where id = record_id for no key update;
  select i.* into request
  from approval_instances i join approval_steps s on s.instance_id = i.id
  where s.id = p_step_id
  for update of i;
  if not found then
    return internal.refusal('Approval step not found');
  end if;
  select * into step from approval_steps where id = p_step_id;

  -- Somebody who has left the company may still be signed in.
  if p_user_id is null or p_user_id <> all (step.assigned_to)
    or exists (select from users where id = p_user_id and (status = 'inactive' or is_deleted)) then
    return internal.refusal('You are not authorized to approve this request');
  end if;
  if step.status <> 'pending' or request.status in ('approved', 'rejected', 'cancelled') then
    return internal.refusal('This approval step is no longer pending');
  end if;

  if p_action = 'approve' then
    if request.submitted_by = p_user_id
      and exists (select from approval_rules where id = request.rule_id and not allow_self_approval) then
      return internal.refusal('You are not authorized to approve this request');
    end if;
    if step.actions @> jsonb_build_array(jsonb_build_object('actor', p_user_id, 'action', 'approve')) then
      return internal.refusal('You have already approved this request');
    end if;
  end if;

  level_closed := p_action = 'reject' or step.current_approvals + 1 >= step.required_approvals;
  request_closed := level_closed and (p_action = 'reject' or step.level >= request.total_levels);
  if level_closed and not request_closed and coalesce(jsonb_array_length(p_next_step -> 'assigned_to'), 0) = 0 then
    return internal.refusal(format(
      'Nobody is set to approve level %s. Complete the approval rule, then approve again.', step.level + 1
    ));
  end if;

  update approval_steps
  set actions = actions || (p_action_record || jsonb_build_object('actor', p_user_id, 'action', p_action)),
    current_approvals = current_approvals + (p_action = 'approve')::integer,
    status = case when not level_closed then 'pending' when p_action = 'approve' then 'approved' else 'rejected' end,
    completed_at = case when level_closed then now() end
  where id = step.id;

  -- Closes the notices of approvers who have nothing left to decide.
  update inbox_items
  set status = 'acted', acted_at = now()
  where entity_id = request.id and entity_type = 'approval_workflow' and action_required
    and status in ('unread', 'read') and (level_closed or user_id = p_user_id);

  if request_closed then
    return jsonb_build_object(
      'success', true, 'workflow_complete', true,
      'message', internal.close_approval(request, p_action, p_user_id, p_action_record ->> 'comment')
    );
  end if;
  if level_closed then
    perform internal.open_approval_level(request, step.level + 1, p_next_step);
    return jsonb_build_object(
      'success', true, 'workflow_complete', false, 'next_level', step.level + 1,
      'message', format('Your approval is recorded. The request goes on to level %s.', step.level + 1)
    );
  end if;
  return jsonb_build_object(
    'success', true, 'workflow_complete', false,
    'message', format(
      'Your approval is recorded. %s more needed on this level.', step.required_approvals - step.current_approvals - 1
    )
  );
end
$$;

-- The metadata of a notice about a request.
create function internal.approval_facts(request approval_instances) returns jsonb language sql immutable as $$
  select jsonb_build_object(
    'source_type', request.source_type, 'amount', request.summary -> 'amount',
    'currency', request.summary -> 'currency', 'approval_instance_id', request.id
  )
$$;

create function internal.open_approval_level(request approval_instances, new_level integer, spec jsonb)
returns void language plpgsql as $$
declare
  approvers uuid[] := array(select jsonb_array_elements_text(spec -> 'assigned_to')::uuid);
begin
  insert into approval_steps (instance_id, level, level_name, assigned_to, required_approvals, due_at)
  values (
    request.id,
    new_level,
    coalesce(spec ->> 'level_name', 'Level ' || new_level),
    approvers,
    greatest(coalesce((spec ->> 'required_approvals')::integer, 1), 1),
    now() + make_interval(secs => 3600 * coalesce(nullif((spec ->> 'timeout_hours')::numeric, 0), 24)::double precision)
  );
  update approval_instances set current_level = new_level where id = request.id;

  insert into inbox_items (
    company_id, user_id, source_user_id, type, title, message, entity_type, entity_id, priority, action_required,
    action_type, metadata
  )
  select
    request.company_id, approver, request.submitted_by, 'approval',
    coalesce(request.summary ->> 'title', request.rule_name, 'Approval'),
    format(
      '%s is waiting for your approval, level %s of %s',
      coalesce((select nullif(name, '') from users where id = request.submitted_by), 'A colleague'),
      new_level, request.total_levels
    ),
    'approval_workflow', request.id, 2, true, 'approve', internal.approval_facts(request)
  from unnest(approvers) as approver;
end
$$;

-- Ends a request, settles the record it was about and tells the employee who asked. Answers what has happened.
create function internal.close_approval(request approval_instances, decision text, decided_by uuid, comment text)
returns text language plpgsql as $$
declare
  outcome text := case decision when 'approve' then 'approved' else 'rejected' end;
  remark text := '';
begin
  update approval_instances
  set status = outcome, final_action = decision, completed_at = now()
  where id = request.id;

  if request.source_type = 'sales_discount' and exists (select from quotes where id = request.source_id) then
    -- Only the newest request speaks for what the quote says now, and only if the quote still waits.
    update quotes set discount_approval_status = outcome, updated_at = now()
    where id = request.source_id and company_id = request.company_id
      and discount_approval_status = 'pending_approval'
      and not exists (
        select from approval_instances newer
        where newer.source_id = request.source_id and newer.source_type = request.source_type
          and newer.submitted_at > request.submitted_at
          and exists (select from approval_steps where instance_id = newer.id)
      );
    if not found then
      remark := e'\nThe quote has changed since and stays as it is.';
    end if;
  elsif request.source_type = 'leave' then
    update wos_leave_applications
    set status = outcome, approver_id = decided_by, updated_at = now(),
      approved_at = case when outcome = 'approved' then now() end,
      rejection_reason = case when outcome = 'rejected' then comment end
    where id = request.source_id and company_id = request.company_id and status = 'pending';
  end if;

  insert into inbox_items (
    company_id, user_id, source_user_id, type, title, message, entity_type, entity_id, priority, action_type, metadata
  )
  select
    request.company_id, request.submitted_by, decided_by, 'approval_' || outcome,
    initcap(outcome) || ': ' || coalesce(request.summary ->> 'title', request.rule_name, 'your request'),
    format('%s %s your request', coalesce((select nullif(name, '') from users where id = decided_by), 'An approver'), outcome)
      || coalesce(': ' || comment, '') || remark,
    'approval_workflow', request.id, 2, 'navigate', internal.approval_facts(request)
  where request.submitted_by <> decided_by;
  return format('The request is %s.', outcome) || remark;
end
$$;

-- Closes the open requests about a record that was decided elsewhere, such as a cancelled quote, with their notices.
create function internal.end_open_requests(kind text, record_id uuid, outcome text) returns void language plpgsql as $$
declare
  closed uuid[];
begin
  with requests as (
    update approval_instances
    set status = outcome, completed_at = now(),
      final_action = case outcome when 'approved' then 'approve' when 'rejected' then 'reject' else 'cancel' end
    where source_type = kind and source_id = record_id and status in ('pending', 'in_progress')
    returning id)
  select array_agg(id) into closed from requests;
  update approval_steps set status = outcome, completed_at = now() where instance_id = any (closed) and status = 'pending';
  update inbox_items set status = 'acted', acted_at = now()
  where entity_id = any (closed) and entity_type = 'approval_workflow' and action_required and status in ('unread', 'read');
end
$$;

create function internal.close_leave_requests() returns trigger language plpgsql as $$
begin
  perform internal.end_open_requests('leave', new.id, case when new.status in ('approved', 'rejected') then new.status else 'cancelled' end);
  return null;
end
$$;
create trigger close_leave_requests after update of status on wos_leave_applications
for each row when (old.status = 'pending' and new.status <> 'pending') execute function internal.close_leave_requests();

-- What waits for an employee: nothing that was archived, dismissed or acted on.
create function get_user_inbox(p_user_id uuid, p_company_id uuid, p_limit integer default 50)
returns setof inbox_items language sql stable as $$
  select * from inbox_items
  where user_id = p_user_id and company_id = p_company_id
    and coalesce(status, 'read') not in ('archived', 'dismissed', 'acted')
  order by created_at desc, id
  limit p_limit
$$;

-- A notice as the phone shows it.
create function internal.inbox_entry(item inbox_items) returns jsonb language sql stable as $$
  select jsonb_build_object(
    'id', item.id,
    'type', case
      when item.type = 'customer_assigned' then 'task'
      when item.type = 'approval_required' then 'approval'
      when item.type = 'follow_up_reminder' then 'followup'
      when item.type in (
        'approval_approved', 'approval_rejected', 'session_started', 'opportunity_update', 'system_alert'
      ) then 'alert'
      else item.type
    end,
    'title', item.title,
    'description', coalesce(item.message, ''),
    'priority', case item.priority when 1 then 'high' when 2 then 'medium' else 'low' end,
    'isRead', item.status is distinct from 'unread',
    'isActionable', item.action_required,
    'isArchived', item.status is not distinct from 'archived',
    'createdAt', item.created_at,
    'context', jsonb_strip_nulls(jsonb_build_object(
      'entityType', coalesce(item.entity_type, 'sales_session'),
      'entityId', item.entity_id,
      'entityNumber', coalesce(
        item.metadata ->> 'session_number', item.metadata ->> 'bill_number', item.metadata ->> 'reference_number', ''
      ),
      'customerName', item.metadata ->> 'customer_name',
      'amount', item.metadata -> 'amount',
      'currency', item.metadata -> 'currency'
    )),
    'actions', case
      when item.type = 'customer_assigned' then
        '[{"label": "Start Session", "type": "start_session", "variant": "primary", "icon": "play-circle"}]'::jsonb
      when item.action_type = 'approve' then
        '[{"label": "Approve", "type": "approve", "variant": "success"},
          {"label": "Reject", "type": "reject", "variant": "danger"}]'::jsonb
      else '[{"label": "View", "type": "view", "variant": "primary"}]'::jsonb
    end,
    'sourceAction', jsonb_build_object(
      'entityType', coalesce(item.entity_type, 'sales_session'), 'entityId', item.entity_id,
      'availableTransitions', '[]'::jsonb
    ),
    'metadata', item.metadata
  )
$$;

create function get_unified_inbox(p_company_id uuid, p_user_id uuid, p_filters jsonb default '{}')
returns jsonb language sql stable as $$
  select coalesce(jsonb_agg(internal.inbox_entry(item) order by item.created_at desc, item.id), '[]')
  from get_user_inbox(p_user_id, p_company_id, 200) item
$$;

-- Has no parameter that names the employee, so it can't count. The app then counts the rows itself.
create function get_inbox_unread_count() returns integer language sql stable as $$
  select null::integer
$$;

create function mark_inbox_read(p_inbox_id uuid) returns boolean language plpgsql as $$
begin
  update inbox_items set status = 'read', read_at = now()
  where id = p_inbox_id and status = 'unread';
  return exists (select from inbox_items where id = p_inbox_id);
end
$$;

-- Decides the supplier's bill that a notice asked this employee about, and posts an approved one, as `updateVendorBillStatus` of the
-- app does from the bill itself. Other records have screens of their own for it.
create function execute_inbox_action(
  p_action_type text,
  p_entity_type text,
  p_entity_id uuid,
  p_user_id uuid,
  p_company_id uuid,
  p_payload jsonb default '{}'
) returns jsonb language plpgsql as $$
declare
  approved boolean := p_action_type = 'approve_invoice';
  bill record;
  journal jsonb;
begin
  if coalesce(p_action_type, '') not in ('approve_invoice', 'reject_invoice') then
    return internal.refusal('This can''t be done from a notice.');
  end if;
  if not exists (
    select from inbox_items
    where user_id = p_user_id and company_id = p_company_id and action_required
      and entity_type = 'vendor_bill' and entity_id = p_entity_id
  ) then
    return internal.refusal('You are not authorized to decide this.');
  end if;

  update vendor_bills
  set approval_status = case when approved then 'approved' else 'rejected' end,
    status = case when approved then 'unpaid' else 'cancelled' end,
    approved_by = case when approved then p_user_id end,
    approved_at = case when approved then now() end,
    updated_by = p_user_id,
    updated_at = now()
  where id = p_entity_id and company_id = p_company_id and status = 'pending_approval'
  returning * into bill;
  if not found then
    return internal.refusal('This bill is no longer waiting for approval.');
  end if;
  if approved then
    journal := to_jsonb(create_vendor_bill_journal(p_company_id, bill.id, bill.total_amount));
    if journal ->> 'success' is distinct from 'true' then
      raise exception '%', coalesce(journal ->> 'error', 'The bill could not be posted.');
    end if;
  end if;

  return jsonb_build_object(
    'success', true,
    'message', format('Bill %s is %s.', bill.bill_number, case when approved then 'approved' else 'rejected' end)
  );
end
$$;
