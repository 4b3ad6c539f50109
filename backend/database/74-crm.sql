-- People who may become customers, and what was done or is planned with them and with customers.

create table crm_leads (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  name text not null,
  phone text,
  alternate_phone text,
  whatsapp_number text,
  email text,
  company_name text,
  address text,
  city text,
  state text,
  postal_code text,
  country text,
  source text,
  status text not null default 'new',
  priority text not null default 'medium',
  estimated_value numeric,
  project_type text,
  requirement_details text,
  notes text,
  assigned_to uuid references users,
  rejection_reason text,
  lead_score numeric,
  site_visit_required boolean not null default false,
  site_visit_done boolean not null default false,
  quoted_value numeric,
  quoted_at timestamptz,
  converted_value numeric,
  converted_at timestamptz,
  is_deleted boolean not null default false,
  created_by uuid references users,
  updated_by uuid,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on crm_leads (company_id, created_at desc, id desc) where not is_deleted;
create index on crm_leads (company_id, status, created_at desc, id desc) where not is_deleted;
create index on crm_leads (company_id, name, id) where not is_deleted;
create index on crm_leads (assigned_to);
create index on crm_leads (created_by);

alter table customers add foreign key (lead_id) references crm_leads on delete set null;
-- A conversion that is tried again finds the customer of the first try.
create unique index customers_one_per_lead on customers (lead_id) where lead_id is not null and not is_deleted;

create table crm_activities (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  lead_id uuid references crm_leads,
  customer_id uuid references customers,
  activity_type text not null,
  subject text not null,
  description text,
  status text not null default 'completed',
  outcome text,
  scheduled_at timestamptz,
  completed_at timestamptz,
  duration_minutes integer,
  created_by uuid references users,
  created_at timestamptz not null default now()
);
create index on crm_activities (company_id, created_at desc, id desc);
create index on crm_activities (lead_id, created_at desc);
create index on crm_activities (customer_id, created_at desc);

create table crm_visits (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  lead_id uuid references crm_leads,
  customer_id uuid references customers,
  visit_type text not null default 'initial',
  purpose text not null,
  location text,
  scheduled_date date not null,
  scheduled_time time,
  status text not null default 'scheduled',
  notes text,
  outcome text,
  photos jsonb,
  assigned_to uuid references users,
  created_by uuid references users
);
create index on crm_visits (company_id, scheduled_date, scheduled_time, id);
create index on crm_visits (lead_id);
create index on crm_visits (customer_id);

create table crm_followups (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  lead_id uuid references crm_leads,
  customer_id uuid references customers,
  subject text not null,
  description text,
  scheduled_date date not null,
  scheduled_time time,
  priority text not null default 'medium',
  status text not null default 'pending',
  reminder_sent boolean not null default false,
  completed_at timestamptz,
  notes text,
  created_by uuid references users,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on crm_followups (company_id, status, scheduled_date, scheduled_time, id);
create index on crm_followups (company_id, completed_at desc nulls last, id) where status = 'completed';
create index on crm_followups (lead_id, scheduled_date);
create index on crm_followups (customer_id);

-- Contacts with a customer. A request for a review is one, and its answer is written onto it.
create table customer_interactions (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  customer_id uuid not null references customers on delete cascade,
  interaction_type text not null default 'note',
  interaction_date timestamptz not null default now(),
  subject text,
  outcome text,
  follow_up_required boolean not null default false,
  follow_up_date date,
  -- Without a default: whoever adds a row says what it is.
  review_requested boolean,
  review_requested_at timestamptz,
  review_requested_by uuid references users,
  review_given boolean,
  review_rating integer check (review_rating between 1 and 5),
  review_text text,
  review_given_at timestamptz,
  created_by uuid references users,
  created_at timestamptz not null default now()
);
create index on customer_interactions (customer_id, interaction_date desc);
create index on customer_interactions (company_id, interaction_date desc);
create index on customer_interactions (company_id, review_given_at desc) where review_given;
create index on customer_interactions (company_id, review_requested_at desc) where review_requested and review_given is not true;

-- The channels that the web application has connected. Their access tokens lie with the messaging functions.
create table marketing_connections (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  connection_name text not null,
  platform text not null,
  status text not null default 'active'
);
create index on marketing_connections (company_id, connection_name);
