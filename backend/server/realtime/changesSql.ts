/**
 * Each row change of a published table is written down, and a bell rings: a notification itself would end at 8,000 bytes.
 */
export const changesSql = `
  create schema if not exists realtime;
  create unlogged table if not exists realtime.changes (
    number bigint generated always as identity primary key,
    change jsonb not null
  );
  create or replace function realtime.note_change() returns trigger language plpgsql security definer as $$
  begin
    insert into realtime.changes (change) values (jsonb_build_object(
      'schema', tg_table_schema, 'table', tg_table_name, 'type', tg_op, 'commit_timestamp', now(), 'errors', null,
      'columns', (select jsonb_agg(jsonb_build_object('name', a.attname, 'type', t.typname) order by a.attnum)
        from pg_attribute a join pg_type t on t.oid = a.atttypid
        where a.attrelid = tg_relid and a.attnum > 0 and not a.attisdropped),
      'record', to_jsonb(new), 'old_record', case when tg_op = 'UPDATE' then jsonb_build_object('id', to_jsonb(old) -> 'id') end));
    notify realtime;
    return null;
  end $$;
  do $$ begin
    if not exists (select from pg_publication where pubname = 'supabase_realtime') then
      create publication supabase_realtime;
    end if;
  end $$;`;

/** Watches the tables that the schema has added to the publication. */
export const watchPublishedSql = `
  do $$ declare published record; begin
    for published in select * from pg_publication_tables where pubname = 'supabase_realtime' loop
      execute format('create or replace trigger note_change after insert or update on %I.%I
        for each row execute function realtime.note_change()', published.schemaname, published.tablename);
    end loop;
  end $$;`;
