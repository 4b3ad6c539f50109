-- What colleagues say and do about a record in the feed. Like the claims, only the assistant service hands these out.
create table assistant.reactions (
  company_id uuid not null references companies on delete cascade,
  subject_type text not null,
  subject_id text not null,
  user_id uuid not null references users on delete cascade,
  kind text not null check (kind in ('appreciate', 'save')),
  -- The post that was saved; empty for a like, which belongs to the record.
  occurrence_id text not null default '',
  title text,
  created_at timestamptz not null default now(),
  primary key (company_id, subject_type, subject_id, user_id, kind, occurrence_id)
);

create table assistant.comments (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  subject_type text not null,
  subject_id text not null,
  user_id uuid not null references users on delete cascade,
  content text not null,
  created_at timestamptz not null default now()
);
create index on assistant.comments (company_id, subject_type, subject_id, created_at);
