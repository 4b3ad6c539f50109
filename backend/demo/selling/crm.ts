/*
 * Fills the CRM tables of two demo companies. For each pipeline, leads with their calls, next
 * steps and visits are built in memory and then inserted; after that, SQL statements turn recent
 * customers into converted leads and ask buyers for reviews. Those statements read customers and
 * sales orders, which therefore have to be in the database first. `GROWING_FOLLOWUPS` is not run
 * here but exported: it takes a company as $1 and a limit of leads as $2, and reuses the subjects
 * of follow-ups that the company already has.
 */
import type { Database } from '../../server/postgres/database';
import { chance } from '../chance';
import type { CompanyName } from '../company/companies';
import { day, moment } from '../days';
import { demoId } from '../ids';
import { INDIAN_NAMES, UAE_NAMES } from '../names';

/**
 * `valueStep` is multiplied by a number from 6 to 120, so 500 gives estimates from 3,000 to
 * 60,000. A person listed twice gets more of the leads. `satisfies` checks the company names yet
 * leaves the other fields their exact types, which `seedPipeline` needs.
 */
const PIPELINES = [
  {
    company: 'oasis',
    leads: 90,
    names: UAE_NAMES,
    phones: '+971 50 556 ',
    city: 'Dubai',
    valueStep: 500,
    people: ['sara', 'omar', 'sara', 'omar', 'khalid'],
  },
  {
    company: 'meridian',
    leads: 24,
    names: INDIAN_NAMES,
    phones: '+91 98 5560 ',
    city: 'Mumbai',
    valueStep: 10_000,
    people: ['priya', 'arjun'],
  },
] satisfies ({ company: CompanyName } & Record<string, unknown>)[];

/**
 * Repeated entries come up more often.
 */
const SOURCES = [
  'WhatsApp',
  'WhatsApp',
  'Instagram_DM',
  'Instagram_DM',
  'Website',
  'Facebook_Messenger',
  'Walk-in',
  'Referral',
  'Trade Show',
];
/**
 * Type and wish are drawn as a pair, so that desks do not end up in a residential project.
 */
const WISHES = [
  ['Residential', 'Corner sofa for a new villa'],
  ['Residential', 'Dining table for ten, in oak'],
  ['Residential', 'Two bedrooms, with wardrobes'],
  ['Residential', 'Outdoor set for a terrace'],
  ['Commercial', '24 desks and a meeting table'],
  ['Commercial', 'Chairs for a café of 60 seats'],
  ['Government', 'Seating for a reception hall'],
] as const;
const REASONS = ['Price too high', 'Bought elsewhere', 'No response after three calls'];
/**
 * 'Site visit' is compared by text in `seedPipeline`. Thanks to `as const`, renaming it here alone
 * is a compile error.
 */
const NEXT_STEPS = [
  ['Call back', 'Ask whether the samples arrived'],
  ['Send the quote', 'With delivery and assembly'],
  ['Site visit', 'Measure the rooms'],
] as const;

/**
 * Returns the stages to draw from for a lead of that age in days; a stage listed twice is
 * likelier. 'converted' is missing on purpose, as that status comes with a customer, from
 * `CONVERTED`.
 */
function stagesAt(age: number): string[] {
  if (age < 2) return ['new', 'new', 'contacted'];
  // From day 25 on, half of the entries are 'lost', and nobody is still at 'contacted' or
  // 'qualified'.
  return age < 25
    ? ['contacted', 'qualified', 'qualified', 'proposal', 'negotiation', 'lost']
    : ['proposal', 'negotiation', 'lost', 'lost'];
}

/** Leads of the last two months with their calls and next steps, some that became customers, reviews, and a channel to write on. */
export async function seedCrm(db: Database) {
  for (const pipeline of PIPELINES) await seedPipeline(db, pipeline);
  // The lead's id is computed from the customer's id, so the insert and the update of `lead_id`
  // agree on it without reading it back.
  await db.exec(CONVERTED);
  // Rating and text use the same index, so both arrays must keep seven matching entries. The sixth
  // buyer gets entry 6 % 7 + 1 = 7: two stars and the complaint about the delivery date. The fifth
  // has not answered, as 5 % 5 is 0.
  await db.exec(REVIEWS);
  // The id comes from the connection's name without the company, so names must differ across
  // companies too.
  await db.insert(
    'marketing_connections',
    [
      ['oasis', 'Oasis Showroom', 'whatsapp_cloud', 'active'],
      ['oasis', 'Oasis old number', 'whatsapp', 'disconnected'],
      ['oasis', 'Oasis on Instagram', 'instagram', 'active'],
      ['meridian', 'Meridian Showroom', 'whatsapp_cloud', 'active'],
    ].map(([company, connection_name, platform, status]) => ({
      id: demoId(`connection:${connection_name}`),
      company_id: demoId(`company:${company}`),
      connection_name,
      platform,
      status,
    })),
  );
}

async function seedPipeline(db: Database, pipeline: (typeof PIPELINES)[number]) {
  const draw = chance(`leads of ${pipeline.company}`);
  const company_id = demoId(`company:${pipeline.company}`);
  const [leads, activities, followups, visits]: [object[], object[], object[], object[]] = [[], [], [], []];
  // The number counts from 1 and sets the age through a curve: of 90 leads, number 1 is 0 days
  // old, number 45 is 22 and number 90 is 60. Half of the leads thus fall in the last 22 days or
  // so.
  for (let number = 1; number <= pipeline.leads; number++) {
    // The recent days are the busier ones.
    const age = Math.floor((number / pipeline.leads) ** 1.4 * 60);
    const { given, family } = draw.pick(pipeline.names);
    const name = `${draw.pick(given)} ${draw.pick(family)}`;
    const [project_type, requirement_details] = draw.pick(WISHES);
    const status = draw.pick(stagesAt(age));
    const priority = draw.pick(['high', 'medium', 'medium', 'low']);
    const created_by = demoId(`user:${draw.pick(pipeline.people)}`);
    // Built from the number and not the name, since two leads may draw the same name.
    const id = demoId(`lead:${pipeline.company}:${number}`);
    // Leads 3 and 7 share the phone ending in 1003, which gives a duplicate to find. Their emails
    // still differ, because the number is part of the address.
    leads.push({
      id,
      company_id,
      name,
      status,
      priority,
      project_type,
      requirement_details,
      created_by,
      // One person has asked twice.
      phone: pipeline.phones + (1000 + (number === 7 ? 3 : number)),
      email: draw.happens(0.6)
        ? `${name.toLowerCase().replace(/[^a-z]+/g, '.')}${number}@mail.example`
        : null,
      city: pipeline.city,
      source: draw.pick(SOURCES),
      estimated_value: draw.whole(6, 120) * pipeline.valueStep,
      assigned_to: draw.happens(0.85) ? created_by : null,
      rejection_reason: status === 'lost' ? draw.pick(REASONS) : null,
      created_at: moment(age, `${draw.whole(10, 13)}:${draw.whole(10, 59)}`),
    });
    // Nobody has spoken to a new lead yet, so it gets no call, next step or visit.
    if (status === 'new') continue;

    const about = { company_id, lead_id: id, created_by };
    // Leads come in before 14:00, so the first call on the same day is always later than its lead.
    const created_at = moment(age, '15:30');
    activities.push({
      ...about,
      created_at,
      activity_type: 'call',
      subject: 'First call',
      outcome: status === 'lost' ? 'no_answer' : draw.pick(['interested', 'callback']),
      completed_at: created_at,
      duration_minutes: draw.whole(3, 20),
    });
    // A lost lead has no next step; of the others about 60 in 100 get one.
    if (status === 'lost' || !draw.happens(0.6)) continue;

    const [subject, description] = draw.pick(NEXT_STEPS);
    const isDone = age > 12;
    // Negative values lie ahead. A lead of 20 days had its next step 17 days ago, three days after
    // the call. For an open one, `Math.min` stops the step from falling before the lead: at age 0
    // a drawn 1 becomes 0.
    const daysAgo = isDone ? age - 3 : Math.min(age, draw.whole(-12, 1));
    const when = { scheduled_date: day(daysAgo), scheduled_time: `${draw.whole(10, 17)}:00` };
    // Spreading `false` adds nothing, so an open follow-up is given no status here. A finished one
    // ends at 18:00, after the latest slot at 17:00.
    followups.push({
      ...about,
      created_at,
      ...when,
      subject,
      description,
      priority,
      ...(isDone && {
        status: 'completed',
        completed_at: moment(daysAgo, '18:00'),
        notes: 'Wants a week to decide',
      }),
    });
    // The visit shares `when` with its follow-up, so both show the same day and hour.
    if (subject === 'Site visit')
      visits.push({
        ...about,
        ...when,
        purpose: description,
        assigned_to: created_by,
        status: isDone ? 'completed' : 'scheduled',
      });
  }
  // Leads go first because the rows of the other three tables carry their ids.
  await db.insert('crm_leads', leads);
  await db.insert('crm_activities', activities);
  await db.insert('crm_followups', followups);
  await db.insert('crm_visits', visits);
}

/** Each company's six newest customers with a salesperson were leads five days before. */
const CONVERTED = `
  with newest as (
    select *, md5('lead' || id)::uuid as lead, row_number() over (partition by company_id order by created_at desc, id) as place
    from customers where assigned_sales_rep_id is not null and not is_deleted
  ), leads as (
    insert into crm_leads (id, company_id, name, phone, email, company_name, city, source, status, assigned_to, created_by, created_at)
    select lead, company_id, name, phone, email, company_name, city, case when source = 'referral' then 'Referral' else 'Walk-in' end,
      'converted', assigned_sales_rep_id, assigned_sales_rep_id, created_at - interval '5 days'
    from newest where place <= 6
  )
  update customers set lead_id = newest.lead from newest where newest.id = customers.id and place <= 6`;

/** Those who have bought were asked for a review, one every other day; one in five has not answered yet. */
const REVIEWS = `
  with buyers as (
    select distinct on (customer_id) company_id, customer_id, created_by, created_at from sales_orders
    where customer_id is not null and status not in ('draft', 'cancelled') order by customer_id, created_at
  ), placed as (
    select *, row_number() over (partition by company_id order by created_at desc, customer_id)::int as place from buyers
  ), asked as (
    select *, place % 5 <> 0 as answered, (array[5, 4, 5, 3, 5, 4, 2])[place % 7 + 1] as rating,
      least(now(), greatest(created_at, now() - (place - 1) * interval '40 hours')) as moment
    from placed where place <= 36
  )
  insert into customer_interactions (company_id, customer_id, interaction_type, interaction_date, subject, review_requested,
    review_requested_at, review_requested_by, review_given, review_rating, review_text, review_given_at, created_by, created_at)
  select company_id, customer_id, 'whatsapp', moment, 'Review requested', true, moment, created_by, answered,
    case when answered then rating end,
    case when answered then (array['Lovely showroom and patient advice.', 'Good quality for the price.', 'They found exactly the fabric we wanted.',
      'Fine, but we waited to be served.', null, 'Quick and friendly.', 'Nobody called back about the delivery date.'])[place % 7 + 1] end,
    case when answered then moment end, created_by, moment
  from asked`;

/** Two years of calls to the leads, made or called off; of the last two weeks' every other one is still to be made. */
export const GROWING_FOLLOWUPS = `
  with known as (select array_agg(subject) as subjects, count(*) as size from crm_followups where company_id = $1),
  leads as (
    select *, row_number() over (order by id) as n, created_at::date + 3 as due
    from crm_leads where company_id = $1 and not is_deleted order by id limit $2::int
  )
  insert into crm_followups (company_id, lead_id, subject, scheduled_date, priority, status, completed_at, created_by, created_at)
  select $1, id, subjects[n % size + 1], due, priority, outcome, case when outcome = 'completed' then due + time '09:00' end,
    coalesce(assigned_to, created_by), created_at
  from leads, known, lateral (
    select case when due >= current_date or (due > current_date - 14 and n % 2 = 0) then 'pending'
      when n % 10 = 0 then 'cancelled' else 'completed' end as outcome) made`;
