/** Named and guarded as on a hosted project, so that the schema can create its buckets and their policy there and here. */
export const bucketsSql = `
  create schema if not exists storage;
  create table if not exists storage.buckets (id text primary key, name text not null, public boolean default false);
  create table if not exists storage.objects (
    id uuid not null default gen_random_uuid(),
    bucket_id text not null references storage.buckets,
    name text not null,
    type text not null,
    content bytea not null,
    primary key (bucket_id, name)
  );
  alter table storage.objects enable row level security;
  grant usage on schema storage to anon;
  grant all on storage.buckets, storage.objects to anon;`;
