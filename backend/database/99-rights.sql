-- All that the app may do here. It sends the publishable key alone, for which the REST interface works as the role `anon`, and a
-- hosted project gives that role no right to a new table. The file can be run again, and then covers the tables made since.
grant select, insert, update, delete on all tables in schema public to anon;

-- The procedures and triggers that the app sets off work with its rights, and use what lies in these schemas. Nobody reads there
-- directly: the REST interface shows the schema `public` alone.
grant usage on schema internal, crm, assistant to anon;
grant execute on all functions in schema public, internal, crm, assistant to anon;
grant select, insert, update, delete on all tables in schema internal to anon;
grant select, insert on assistant.claims to anon;
