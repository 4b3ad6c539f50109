/** Under the names that a hosted project has, so that the schema can create its buckets there and here. */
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
  );`;
