-- All that the app adds to a project's database: a table and the procedure `commit_writes`, by which what a user does with one
-- press is written whole or not at all, and once. Nothing else is touched, and the file can be run again.

-- A schema of their own: the REST interface shows `public` alone, so nobody reads other people's answers.
create schema if not exists vorka_mobile;

-- It grows with every write. Rows older than whatever may still wait on a phone, say three months, can be deleted.
create table if not exists vorka_mobile.commits (
  -- The idempotency key, made on the phone.
  key uuid primary key,
  -- What each write answered. Null when the key was settled before its writes arrived: they are never done.
  answers jsonb,
  created_at timestamptz not null default now()
);

-- The condition that finds the rows whose columns hold these values; a list stands for any of its values.
create or replace function vorka_mobile.matching(p_match jsonb) returns text language sql immutable as $$
  select string_agg(case jsonb_typeof(value)
    when 'null' then format('t.%I is null', key)
    when 'array' then format('t.%I in (%s)', key,
      coalesce((select string_agg(quote_literal(one), ', ') from jsonb_array_elements_text(value) one), 'null'))
    else format('t.%I = %L', key, value #>> '{}')
  end, ' and ') from jsonb_each(p_match)
$$;

-- Puts the answers of earlier writes into a write that refers to them, such as a new session's id or a quote's number in a text.
create or replace function vorka_mobile.with_answers(p_write jsonb, p_answers jsonb) returns jsonb language plpgsql immutable as $$
declare
  reference jsonb;
  answer jsonb;
begin
  for reference in select jsonb_array_elements(p_write -> 'references') loop
    if reference ? 'text' then
      select to_jsonb(string_agg(case jsonb_typeof(part)
        when 'string' then part #>> '{}'
        else p_answers #>> array(select jsonb_array_elements_text(part))
      end, '' order by place)) into answer
      from jsonb_array_elements(reference -> 'text') with ordinality parts(part, place);
    else
      answer := p_answers #> array(select jsonb_array_elements_text(reference -> 'answer'));
    end if;
    p_write := jsonb_set(p_write, array(select jsonb_array_elements_text(reference -> 'at')), coalesce(answer, 'null'));
  end loop;
  return p_write;
end $$;

-- Calls one of the project's procedures as a client would, by the names of its parameters.
create or replace function vorka_mobile.call(p_name text, p_arguments jsonb) returns jsonb language plpgsql as $$
declare
  arguments text;
  answers_rows boolean;
  answer jsonb;
begin
  select p.proretset, (
      select string_agg(format('%1$I := (select %1$I from jsonb_to_record($1) as given(%1$I %2$s))', name, format_type(type, null)), ', ')
      from unnest(p.proargnames[1:p.pronargs], p.proargtypes::oid[]) as parameters(name, type) where p_arguments ? name)
    into answers_rows, arguments
  from pg_proc p
  where p.pronamespace = 'public'::regnamespace and p.proname = p_name
    and not exists (select from jsonb_object_keys(p_arguments) key where key <> all (coalesce(p.proargnames[1:p.pronargs], '{}')));
  if not found then
    raise exception 'There is no procedure % with these parameters', p_name using errcode = 'undefined_function';
  end if;
  execute format('select %s from public.%I(%s) as answer',
    case when answers_rows then $q$coalesce(jsonb_agg(to_jsonb(answer)), '[]')$q$ else 'to_jsonb(answer)' end, p_name, arguments)
    into answer using p_arguments;
  return answer;
end $$;

-- Puts many answers, each an object by its write's number, into one object.
create or replace function vorka_mobile.joined(p_answers jsonb[]) returns jsonb language sql immutable as $$
  select coalesce(jsonb_object_agg(number, answer), '{}') from unnest(p_answers) answers, jsonb_each(answers) each(number, answer)
$$;

-- Does the writes in their order, all or none. Answers `answers`; or `changed`, when a row no longer holds what was read; or
-- `refused`, with the database's own code and words.
create or replace function vorka_mobile.carry_out(p_writes jsonb, p_answers jsonb) returns jsonb language plpgsql as $$
declare
  answers jsonb[] := '{}';
  -- What the writes can refer to: the answers that were given, and the first `known_count` of the new ones.
  known jsonb := p_answers;
  known_count integer := 0;
  w jsonb;
  answer jsonb;
  t text;
  columns text;
  before jsonb;
  expected jsonb;
  part jsonb;
  code text;
  message text;
  detail text;
begin
  for w in select jsonb_array_elements(p_writes) loop
    -- Joined only for a write, or a group, that refers to earlier answers: done for every line, a long receipt would take too long.
    if w @? '$.**.references' then
      known := known || vorka_mobile.joined(answers[known_count + 1:]);
      known_count := cardinality(answers);
      w := vorka_mobile.with_answers(w, known);
    end if;
    t := w ->> 'table';
    answer := null;
    case w ->> 'do'
      when 'insert' then
        select string_agg(format('%I', key), ', ') into columns from jsonb_object_keys(w -> 'row') key;
        execute format('insert into public.%1$I as t (%2$s) select %2$s from jsonb_populate_record(null::public.%1$I, $1) %3$s returning to_jsonb(t)',
          t, columns, case when w ? 'on' then (
            select format('on conflict (%s) do ', string_agg(format('%I', key), ', ')) from jsonb_array_elements_text(w -> 'on') key)
            || case when (w ->> 'keep')::boolean then 'nothing' else (
              select 'update set ' || string_agg(format('%1$I = excluded.%1$I', key), ', ') from jsonb_object_keys(w -> 'row') key) end end)
          into answer using w -> 'row';

      when 'update' then
        -- Not "for update", which would also keep others from writing rows that only refer to this one.
        execute format('select to_jsonb(t) from public.%I t where %s for no key update', t, vorka_mobile.matching(w -> 'match')) into before;
        if before is null and w -> 'was' = '{}' then
          raise exception 'The record was not found' using errcode = 'no_data_found';
        end if;
        execute format('select to_jsonb(jsonb_populate_record(null::public.%I, $1))', t) into expected using w -> 'was';
        if before is null or exists (
          select from jsonb_object_keys(w -> 'was') key where before -> key is distinct from expected -> key
        ) then
          raise exception using errcode = 'VK409', message = 'Changed meanwhile', detail = coalesce(before, 'null');
        end if;
        -- A sum that went wrong on the phone arrives as null, and would wipe out the balance.
        if exists (select from jsonb_each(w -> 'add') where value = 'null') then
          raise exception 'An amount to add is missing' using errcode = 'null_value_not_allowed';
        end if;
        select string_agg(change, ', ') into columns from (
          select format('%1$I = given.%1$I', key) from jsonb_object_keys(w -> 'set') key
          union all select format('%1$I = coalesce(t.%1$I, 0) + %2$L', key, value) from jsonb_each_text(w -> 'add')
        ) changes(change);
        answer := before;
        if columns is not null then
          execute format('update public.%1$I t set %2$s from jsonb_populate_record(null::public.%1$I, $1) given where %3$s returning to_jsonb(t)',
            t, columns, vorka_mobile.matching(w -> 'match')) into answer using w -> 'set';
        end if;
        answer := jsonb_build_object('before', before, 'after', answer);

      when 'update all' then
        select string_agg(format('%1$I = given.%1$I', key), ', ') into columns from jsonb_object_keys(w -> 'set') key;
        execute format('with done as (update public.%1$I t set %2$s from jsonb_populate_record(null::public.%1$I, $1) given where %3$s returning 1)
          select to_jsonb(count(*)) from done', t, columns, vorka_mobile.matching(w -> 'match')) into answer using w -> 'set';
        if answer <> w -> 'count' then
          raise exception using errcode = 'VK409', message = 'Changed meanwhile', detail = 'null';
        end if;

      when 'delete' then
        execute format('with done as (delete from public.%I t where %s returning 1) select to_jsonb(count(*)) from done',
          t, vorka_mobile.matching(w -> 'match')) into answer;

      -- Whoever wants to write the same takes turns, so that of two phones one finds the other's row.
      when 'absent' then
        perform pg_advisory_xact_lock(hashtextextended(t || (w ->> 'match'), 0));
        execute format('select to_jsonb(t) from public.%I t where %s limit 1', t, vorka_mobile.matching(w -> 'match')) into before;
        if before is not null then
          raise exception using errcode = 'VK409', message = 'Changed meanwhile', detail = before;
        end if;

      when 'call' then
        answer := vorka_mobile.call(w ->> 'procedure', w -> 'arguments');
        -- Not every procedure answers whether it has succeeded. The write says what it means when that is missing.
        if coalesce(answer ->> 'success', w ->> 'doneIfUnsaid') <> 'true' then
          raise exception using errcode = case when answer is null then 'VK404' else 'VK400' end,
            message = coalesce(answer ->> 'error', answer ->> 'message', '');
        end if;

      -- Writes that may be refused without taking the others along. What is changed, or will pass, undoes the whole.
      when 'group' then
        part := vorka_mobile.carry_out(w -> 'writes', known);
        if part ? 'changed' then
          raise exception using errcode = 'VK409', message = 'Changed meanwhile', detail = part #> '{changed,row}';
        elsif part #>> '{refused,code}' ~ '^(08|25006|40|53|55P03|57)' then
          raise exception using errcode = part #>> '{refused,code}', message = part #>> '{refused,message}';
        end if;
        answers := answers || coalesce(part -> 'answers', '{}');
        answer := jsonb_build_object('refused', part -> 'refused');
    end case;
    answers := answers || jsonb_build_object(w ->> 'number', answer);
  end loop;
  return jsonb_build_object('answers', vorka_mobile.joined(answers));
exception
  when sqlstate 'VK409' then
    get stacked diagnostics detail = pg_exception_detail;
    return jsonb_build_object('changed', jsonb_build_object('write', w -> 'number', 'row', detail::jsonb));
  when others then
    get stacked diagnostics code = returned_sqlstate, message = message_text, detail = pg_exception_detail;
    -- The app gets it as an answer, so the server would log nothing by itself.
    raise log 'commit_writes refused to % %: % %', w ->> 'do', coalesce(w ->> 'table', w ->> 'procedure'), code, message;
    return jsonb_build_object('refused', jsonb_build_object('write', w -> 'number', 'code', code, 'message', message, 'details', detail));
end $$;

-- Under one key the writes are done once, however often and from however many phones they arrive: whoever comes later gets the
-- first one's answers, marked `earlier`. What was changed or refused has written nothing and leaves the key free. An empty list
-- only asks what has landed. Without a list the key is settled: either it answers what has landed, or its writes never will.
create or replace function public.commit_writes(p_key uuid, p_writes jsonb default null) returns jsonb language plpgsql
-- A client's statements are stopped after 3 seconds, and a long receipt takes longer. The app waits 10 seconds for an answer.
set statement_timeout = '8s' as $$
declare
  outcome jsonb;
begin
  if p_writes = '[]' then
    return (select jsonb_build_object('answers', answers, 'earlier', true) from vorka_mobile.commits where key = p_key and answers is not null);
  end if;
  -- Waits while another request with the same key is at work.
  insert into vorka_mobile.commits (key) values (p_key) on conflict do nothing;
  if not found then
    select answers into outcome from vorka_mobile.commits where key = p_key;
    return case when outcome is null then '{"settled": true}' else jsonb_build_object('answers', outcome, 'earlier', true) end;
  end if;
  if p_writes is null then
    return '{"settled": true}';
  end if;
  outcome := vorka_mobile.carry_out(p_writes, '{}');
  if outcome ? 'answers' then
    update vorka_mobile.commits set answers = outcome -> 'answers' where key = p_key;
  else
    delete from vorka_mobile.commits where key = p_key;
  end if;
  return outcome;
end $$;

-- The app sends the publishable key alone, for which the REST interface works as the role `anon`. The procedure works with its
-- rights, so that it writes nothing that the app couldn't write itself.
grant usage on schema vorka_mobile to anon;
grant select, insert, update, delete on vorka_mobile.commits to anon;
grant execute on all functions in schema vorka_mobile to anon;
grant execute on function public.commit_writes to anon;

-- A hosted REST interface looks for new procedures when it is told to.
notify pgrst, 'reload schema';
