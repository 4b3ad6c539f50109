-- Gives new employees what the app needs to know of them, and everybody the days of leave of this year and the next. Run it when the company
-- has been entered, with the new names whenever somebody joins, and each January.
begin;

-- The company's name, the address with which the employee signs in, the name, and a role of company.sql. The owner's is `admin`.
create temp table staff (company, address, name, role) on commit drop as values
  ('Oak and Ash Furniture', 'tom@example.com', 'Tom Brandt', 'salesperson'),
  ('Oak and Ash Furniture', 'lev@example.com', 'Lev Adler', 'driver'),
  ('Oak and Ash Furniture', 'nora@example.com', 'Nora Weiss', 'admin');

-- Nothing to change below.

create temp table known on commit drop as
  select distinct on (lower(address)) company_id, roles.id as role_id, gen_random_uuid() as user_id, staff.*
  from staff join companies on company_name = company join roles on company_id = companies.id and roles.name in (role, role || ' and driver')
  order by lower(address), roles.name;
do $$ begin
  if (select count(*) from known) < (select count(*) from staff) then
    raise exception 'Each line needs an address of its own, the name of a company, and a role that it has.';
  end if;
end $$;
create temp table joining on commit drop as
  select * from known where not exists (select from users where lower(email) = lower(address));

insert into users (id, company_id, role_id, email, name) select user_id, company_id, role_id, address, name from joining;
insert into user_roles (company_id, user_id, role_name)
  select company_id, user_id, role from joining
  -- Drivers hand their cash over to a cashier.
  union select company_id, user_id, 'cashier' from joining where role = 'admin' and company_id not in (select company_id from joining where role = 'cashier');
-- The front desk gives a visitor to somebody of the department "Sales".
insert into wos_workers (company_id, user_id, first_name, last_name, display_name, email, department_id)
  select joining.company_id, user_id, split_part(joining.name, ' ', 1), substr(joining.name, strpos(joining.name || ' ', ' ') + 1), joining.name, address,
    sales.id
  from joining left join wos_departments sales
    on sales.company_id = joining.company_id and sales.name = 'Sales' and role like 'sales%';

insert into wos_leave_balances (company_id, worker_id, leave_type_id, year, opening_balance)
  select company_id, worker.id, type.id, extract(year from now()) + ahead, annual_quota
  from wos_workers worker join wos_leave_types type using (company_id), generate_series(0, 1) ahead where is_paid
  on conflict do nothing;
commit;
