-- Changes to money, stock, carts and showroom sessions carry an id, which is remembered in the same statement as the change:
-- sent again, it is refused as a duplicate. A table joins with `select remember_changes('its_name');`.

create table landed_changes (
  id uuid primary key,
  position bigserial,
  table_name text,
  row_id text,
  -- What the changed columns held; null for a new row.
  old_values jsonb,
  -- The row as it was left. Null for a change that was withdrawn before it arrived, and so can never land.
  new_row jsonb,
  created_at timestamptz not null default now()
);

create index on landed_changes (row_id, position);

create function remember_change() returns trigger language plpgsql as $$
declare
  change uuid := new.change_id;
  written jsonb;
  replaced jsonb;
begin
  -- The id only passes through: whoever writes back a whole row that they have read repeats no change.
  new.change_id := null;
  written := to_jsonb(new);
  if tg_op = 'UPDATE' then
    select coalesce(jsonb_object_agg(key, value), '{}') into replaced
    from jsonb_each(to_jsonb(old)) where value is distinct from written -> key;
  end if;
  insert into landed_changes (id, table_name, row_id, old_values, new_row)
  values (change, tg_table_name, written ->> 'id', replaced, written);
  return new;
end $$;

-- Triggers run in the order of their names: this one sees the row as the others have left it.
create function remember_changes(p_table regclass) returns void language plpgsql as $$
begin
  execute format('alter table %s add column change_id uuid', p_table);
  execute format('create trigger zz_remember_change before insert or update on %s
    for each row when (new.change_id is not null) execute function remember_change()', p_table);
end $$;
