-- A claim is a figure together with the records that it was added up from. Claims lie outside the app's tables: only the
-- assistant service hands one out, to an employee who may see its records.
create schema assistant;

create type assistant.evidence as (label text, day date, source_ref text, amount numeric, ref_table text, ref_id uuid);

create table assistant.claims (
  id uuid primary key,
  company_id uuid not null references companies on delete cascade,
  -- The permission that shows these records; null where everybody in the company may see them.
  screen text,
  -- The employee whose records were counted; null when the whole company's were.
  owner_id uuid,
  label text not null,
  basis text not null,
  unit text not null,
  value numeric not null,
  period_start date,
  period_end date,
  record_count integer not null,
  evidence jsonb not null,
  retraction_reason text,
  captured_at timestamptz not null default now()
);

-- Works the figure out from its records and keeps both. The unit "count" counts them, "money" adds their amounts in the
-- company's currency, any other word adds them in that unit. The same records give the same claim again.
--
--   select (assistant.record_claim(p_company_id, 'Quotes', 'Quotes written in the period.', 'count', array(
--     select (quote_number, created_at::date, quote_number, null, 'quotes', id)::assistant.evidence from quotes where …
--   ), p_from, p_to, 'quotes')).id
create function assistant.record_claim(
  p_company_id uuid, p_label text, p_basis text, p_unit text, p_records assistant.evidence[],
  p_from date default null, p_to date default null, p_screen text default null, p_owner_id uuid default null
) returns assistant.claims language plpgsql as $$
declare
  claim assistant.claims;
  -- A hash of all records, whatever their order. It is part of the claim's id.
  fingerprint numeric;
begin
  select p_company_id, p_screen, p_owner_id, p_label, p_basis, p_from, p_to, now(), count(*),
    case when p_unit = 'money' then (select coalesce(currency, 'AED') from companies where id = p_company_id) else p_unit end,
    case when p_unit = 'count' then count(*) else coalesce(sum(amount), 0) end, coalesce(sum(hash_record_extended(one, 0)), 0)
  into claim.company_id, claim.screen, claim.owner_id, claim.label, claim.basis, claim.period_start, claim.period_end,
    claim.captured_at, claim.record_count, claim.unit, claim.value, fingerprint
  from unnest(p_records) one;
  claim.id := md5((to_jsonb(claim) - 'captured_at')::text || fingerprint)::uuid;
  -- Most claims exist already. Looking first saves sorting the records below, which takes the longest.
  select evidence into claim.evidence from assistant.claims where id = claim.id;
  if found then
    return claim;
  end if;
  -- Keeps at most 500 records: the largest amounts first, or of a count the oldest, since Home names the first three. The
  -- audit says when records are missing.
  select coalesce(jsonb_agg(to_jsonb(kept)), '[]') into claim.evidence from (
    select * from unnest(p_records)
    order by case when p_unit <> 'count' then abs(amount) end desc nulls last, day, label, ref_id
    limit 500
  ) kept;
  insert into assistant.claims select claim.* on conflict do nothing;
  return claim;
end $$;
