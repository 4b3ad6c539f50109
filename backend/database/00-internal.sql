-- Inner workings of this backend that no client may see: the REST interface shows the schema `public` alone.
create schema internal;
-- The procedures that a client calls run with its rights, and use what is in here.
grant usage on schema internal to public;
alter default privileges in schema internal grant all on tables to public;
alter default privileges in schema internal grant all on sequences to public;
