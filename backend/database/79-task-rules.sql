-- How business events become tasks, and how these close again.

create function create_task_from_template(
  p_template_id uuid, p_company_id uuid, p_assigned_to uuid default null, p_linked_entity_type text default null,
  p_linked_entity_id uuid default null, p_due_date_offset_hours numeric default null
) returns uuid language plpgsql as $$
declare
  template task_templates;
  task_id uuid;
begin
  select * into template from task_templates where id = p_template_id and company_id = p_company_id and is_active;
  if not found then
    raise exception 'Task template not found';
  end if;
  insert into tasks (company_id, title, description, priority, task_type, assigned_to, entity_type, entity_id, due_date)
  values (p_company_id, template.name, template.description, template.priority, template.task_type, p_assigned_to,
    p_linked_entity_type, p_linked_entity_id,
    now() + coalesce(p_due_date_offset_hours, template.due_date_offset_hours) * interval '1 hour')
  returning id into task_id;
  perform internal.add_task_checklist(task_id, template.checklist);
  return task_id;
end $$;

create function internal.add_task_checklist(p_task_id uuid, p_items text[]) returns void language sql as $$
  insert into task_checklist_items (task_id, item_text, sort_order)
  select p_task_id, item, place - 1 from unnest(p_items) with ordinality items (item, place)
$$;

-- 'Inspect {receipt_number}' with the event's own values.
create function internal.fill_task_text(p_text text, p_payload jsonb) returns text language plpgsql immutable as $$
declare
  field record;
begin
  for field in select * from jsonb_each_text(p_payload) loop
    p_text := replace(p_text, '{' || field.key || '}', coalesce(field.value, '—'));
  end loop;
  return p_text;
end $$;

-- The rule's own person while they work here, else the member of its role with the fewest open tasks, else the owner:
-- a task without a person would stand in nobody's list.
create function internal.task_rule_assignee(p_rule task_trigger_rules) returns uuid language sql stable as $$
  select person.id
  from users person
  where person.company_id = p_rule.company_id and person.status = 'active' and not person.is_deleted
    and (person.id = p_rule.auto_assign_to_user_id or person.role_id = p_rule.auto_assign_to_role_id
      or exists (select from user_roles where user_id = person.id and company_id = person.company_id and role_name = 'admin'))
  order by (person.id = p_rule.auto_assign_to_user_id) is true desc, (person.role_id = p_rule.auto_assign_to_role_id) is true desc,
    (select count(*) from tasks
     where company_id = person.company_id and assigned_to = person.id and not is_deleted and status not in ('done', 'cancelled')),
    person.created_at, person.id
  limit 1
$$;

-- Answers the ids of the tasks that it raised.
create function evaluate_task_triggers(
  p_company_id uuid, p_trigger_event text, p_entity_type text, p_entity_id uuid, p_event_payload jsonb default '{}'
) returns jsonb language plpgsql as $$
declare
  payload jsonb := coalesce(p_event_payload, '{}');
  rule task_trigger_rules;
  template task_templates;
  config jsonb;
  receipt_status text;
  order_status text;
  starts timestamptz;
  task_id uuid;
  raised jsonb := '[]';
begin
  -- The event may arrive after the receipt has moved on, so its present status decides. The lock keeps it until the task is
  -- created.
  select receipt.status, purchase.status into receipt_status, order_status
  from goods_receipts receipt left join purchase_orders purchase on purchase.id = purchase_order_id
  where p_entity_type = 'goods_receipt' and receipt.id = p_entity_id and receipt.company_id = p_company_id for share of receipt;

  for rule in
    select * from task_trigger_rules
    where company_id = p_company_id and trigger_event = p_trigger_event and entity_type = p_entity_type and is_active
      and payload @> coalesce(condition_json, '{}')
    order by id
  loop
    config := coalesce(rule.custom_task_config, '{}');
    continue when not (config -> 'open_while' ? receipt_status);
    -- Another receipt may have brought the rest of the order.
    continue when config ->> 'capability' = 'receive_goods' and order_status in ('received', 'closed', 'cancelled', 'rejected');
    select * into template from task_templates where id = rule.task_template_id and company_id = p_company_id and is_active;
    starts := now() + coalesce(rule.delay_hours, 0) * interval '1 hour';

    insert into internal.raised_tasks (task_id, rule_id, entity_id, starts_at) values (gen_random_uuid(), rule.id, p_entity_id, starts)
    on conflict do nothing returning raised_tasks.task_id into task_id;
    continue when task_id is null;

    insert into tasks (id, company_id, entity_type, entity_id, title, description, priority, task_type, assigned_to, due_date, metadata)
    values (task_id, p_company_id, p_entity_type, p_entity_id,
      internal.fill_task_text(coalesce(config ->> 'title', template.name, rule.rule_name), payload),
      internal.fill_task_text(coalesce(config ->> 'description', template.description, rule.description), payload),
      coalesce(config ->> 'priority', template.priority, 'medium'), coalesce(config ->> 'task_type', template.task_type),
      internal.task_rule_assignee(rule),
      starts + coalesce(rule.due_date_offset_hours, template.due_date_offset_hours) * interval '1 hour',
      config - array['title', 'description', 'priority', 'task_type'] || jsonb_build_object('event', payload));
    perform internal.add_task_checklist(task_id, template.checklist);
    raised := raised || to_jsonb(task_id);
  end loop;
  return raised;
end $$;

-- Closes the tasks that wait for this event, and answers their ids. A bill is evidence for the receipts that it bills too.
create function resolve_task_triggers(p_company_id uuid, p_resolution_event text, p_entity_type text, p_entity_id uuid)
returns jsonb language sql as $$
  with concerned (entity_type, entity_id) as (
    select p_entity_type, p_entity_id
    union all
    select 'goods_receipt', receipt.id
    from vendor_bills bill join goods_receipts receipt on receipt.id = goods_receipt_id or vendor_bill_id = bill.id
    where p_entity_type = 'vendor_bill' and bill.id = p_entity_id and bill.company_id = p_company_id
  ), closed as (
    update tasks set status = 'done'
    from concerned
    where tasks.company_id = p_company_id and tasks.entity_type = concerned.entity_type and tasks.entity_id = concerned.entity_id
      and metadata ->> 'resolves_on' = p_resolution_event and status not in ('done', 'cancelled') and not is_deleted
    returning tasks.id
  )
  select coalesce(jsonb_agg(id), '[]') from closed
$$;

-- An inspection reports no event: the receipt's new status is the evidence.
create function close_receipt_tasks() returns trigger language plpgsql as $$
begin
  update tasks set status = 'done'
  where company_id = new.company_id and entity_type = 'goods_receipt' and entity_id = new.id
    and not (metadata -> 'open_while' ? new.status) and status not in ('done', 'cancelled') and not is_deleted;
  return null;
end $$;

create trigger close_receipt_tasks after update of status on goods_receipts
for each row when (old.status is distinct from new.status) execute function close_receipt_tasks();

-- A receipt calls for its bill once it can be billed: when it is approved with something accepted, and again when its bill was turned
-- down.
create function internal.call_for_bill(p_receipt_id uuid) returns void language plpgsql as $$
declare
  receipt goods_receipts;
begin
  select * into receipt from goods_receipts
  where id = p_receipt_id and status = 'approved' and vendor_bill_id is null
    and exists (select from goods_receipt_items where goods_receipt_id = p_receipt_id and accepted_qty > 0);
  if not found then
    return;
  end if;
  delete from internal.raised_tasks using task_trigger_rules rule, tasks
  where rule.id = rule_id and trigger_event = 'goods_receipt.billable' and raised_tasks.entity_id = receipt.id
    and tasks.id = task_id and tasks.status in ('done', 'cancelled');
  perform evaluate_task_triggers(receipt.company_id, 'goods_receipt.billable', 'goods_receipt', receipt.id, jsonb_build_object(
    'receipt_number', receipt.grn_number, 'po_number', (select po_number from purchase_orders where id = receipt.purchase_order_id)));
end $$;

create function call_for_bill() returns trigger language plpgsql as $$
begin
  perform internal.call_for_bill(new.id);
  return null;
end $$;

create trigger call_for_bill after update of status, vendor_bill_id on goods_receipts
for each row when (new.status = 'approved' and new.vendor_bill_id is null) execute function call_for_bill();

-- The rest of a partial delivery comes on another receipt, or never: the order's status tells.
create function close_receiving_tasks() returns trigger language plpgsql as $$
begin
  update tasks set status = 'done'
  where company_id = new.company_id and entity_type = 'goods_receipt' and metadata ->> 'capability' = 'receive_goods'
    and entity_id in (select id from goods_receipts where purchase_order_id = new.id)
    and status not in ('done', 'cancelled') and not is_deleted;
  return null;
end $$;

create trigger close_receiving_tasks after update of status on purchase_orders
for each row when (new.status in ('received', 'closed', 'cancelled', 'rejected')) execute function close_receiving_tasks();
