-- A flag that one row of a group carries, such as a company's default warehouse. Whoever raises it takes it from the others in
-- the same statement. A table joins with `select keep_one('warehouses', 'is_default', 'company_id');`

-- Two who raise a flag at once take turns, and do so before either holds a row that the other is about to lower.
create function take_turn() returns trigger language plpgsql as $$
begin
  perform pg_advisory_xact_lock(hashtext(tg_table_name || tg_argv[0]));
  return null;
end $$;

create function lower_other_flags() returns trigger language plpgsql as $$
declare
  flag text := tg_argv[0];
  same_group text;
begin
  select string_agg(format('%1$I = ($1).%1$I', name), ' and ') into same_group from unnest(tg_argv[1:]) name;
  execute format('update %1$I set %2$I = false where %2$I and id <> ($1).id and %3$s', tg_table_name, flag, same_group) using new;
  return new;
end $$;

create function keep_one(p_table regclass, p_flag text, variadic p_group text[]) returns void language plpgsql as $$
declare
  columns text := (select string_agg(quote_ident(name), ', ') from unnest(p_group) name);
  arguments text := (select string_agg(quote_literal(name), ', ') from unnest(p_flag || p_group) name);
begin
  execute format('create trigger take_turn_%1$s before insert or update of %1$I, %2$s on %3$s
    for each statement execute function take_turn(%1$L)', p_flag, columns, p_table);
  execute format('create trigger keep_one_%1$s before insert or update of %1$I, %2$s on %3$s
    for each row when (new.%1$I) execute function lower_other_flags(%4$s)', p_flag, columns, p_table, arguments);
end $$;
