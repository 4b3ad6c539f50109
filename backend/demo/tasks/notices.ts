/*
 * Puts everyday notices into the demo inboxes, about customers, cash, tasks and an announcement.
 * It first reads the records that the texts mention, so customers, sales sessions and delivery
 * notes have to be stored beforehand. noticesAbout then writes the notices with plain logins, and
 * the insert turns those into user ids.
 */
import type { Database } from '../../server/postgres/database';
import { moment } from '../days';
import { demoId } from '../ids';

const companyId = demoId('company:oasis');

/**
 * Apart from to, from and at, the fields are spread into the row as they are, so their names must
 * be those of the columns in inbox_items.
 */
interface Notice {
  to: string;
  from?: string;
  type: string;
  title: string;
  message: string;
  at: string;
  priority?: number;
  status?: string;
  /** The app takes a notice without one to be about a sales session, and links it to the cart. */
  entity_type: string;
  entity_id?: string;
  metadata?: object;
}

/** What lies in the inboxes beside approvals. */
export async function seedNotices(db: Database) {
  // The order by code makes the choice of customers repeatable. The first of the four is passed
  // over later on; the other three are written about.
  const customers = await db.query<Customer>(
    'select id, name from customers where company_id = $1 order by code limit 4',
    [companyId],
  );
  // Finds one particular session by its demo id, so that id must match the one it was stored
  // under. The id returned is the session's, while the name is the customer's.
  const [visit] = await db.query<Visit>(
    `select visit.id, session_number, name from sales_sessions visit join customers on customers.id = customer_id
     where visit.id = $1`,
    [demoId('session:open:1')],
  );
  // Cash the driver has collected and not yet settled. The coalesce turns an empty sum into 0, and
  // the cast makes it a floating point number, ready for formatting as an amount.
  const [cash] = await db.query<{ held: number }>(
    `select coalesce(sum(cod_collected_amount), 0)::float as held from delivery_notes
     where cod_collected_by = $1 and not cod_settled`,
    [demoId('user:bilal')],
  );
  // Takes out the logins and the time, which are stored under other column names, and passes on
  // the rest. A notice without a sender gets null as its source.
  await db.insert(
    'inbox_items',
    noticesAbout(visit, customers, cash?.held ?? 0).map(({ to, from, at, ...notice }) => ({
      company_id: companyId,
      user_id: demoId(`user:${to}`),
      source_user_id: from ? demoId(`user:${from}`) : null,
      created_at: at,
      ...notice,
    })),
  );
}

interface Customer {
  id: string;
  name: string;
}

/** An open session of Sara's, with its customer's name. */
interface Visit extends Customer {
  session_number: string;
}

/**
 * Links a notice to a customer; spread into the notices that concern one.
 */
const about = ({ id, name }: Customer) => ({
  entity_type: 'customer',
  entity_id: id,
  metadata: { customer_name: name },
});

function noticesAbout(
  visit: Visit | undefined,
  [, second, third, fourth]: Customer[],
  cashHeld: number,
): Notice[] {
  // All or nothing: without the session, or with fewer than four customers, no notice is written
  // at all, not even those that mention neither.
  if (!visit || !second || !third || !fourth) return [];
  // Shared by two recipients, so both read the same amount. 1234.5 is shown as AED 1,234.50, and
  // with nothing collected the notice still goes out with 0.00.
  const handover = {
    from: 'bilal',
    type: 'alert',
    title: 'Cash handover: Bilal Khan',
    message: `Bilal Khan is handing over AED ${cashHeld.toLocaleString('en-US', { minimumFractionDigits: 2 })}`,
    at: moment(0, '18:05'),
    priority: 2,
    entity_type: 'cod_handover',
    metadata: { amount: cashHeld, currency: 'AED', driver_name: 'Bilal Khan' },
  };
  // Times are given as days ago and a time of day, so the notices look fresh whenever the demo is
  // filled. The announcement at the end becomes one row for each login in its list.
  return [
    {
      to: 'sara',
      from: 'reem',
      type: 'customer_assigned',
      title: `${visit.name} is waiting for you`,
      message: 'Looks for a dining set, came with the family.',
      at: moment(0, '10:20'),
      priority: 1,
      entity_type: 'sales_session',
      entity_id: visit.id,
      metadata: { session_number: visit.session_number, customer_name: visit.name },
    },
    {
      to: 'sara',
      type: 'follow_up_reminder',
      title: `Call ${second.name} back`,
      message: 'Promised the fabric samples for today.',
      at: moment(0, '09:00'),
      priority: 2,
      ...about(second),
    },
    {
      to: 'omar',
      from: 'reem',
      type: 'follow_up_reminder',
      title: `Call ${third.name} back`,
      message: 'Asked for you by name.',
      at: moment(0, '11:45'),
      priority: 1,
      ...about(third),
    },
    {
      to: 'omar',
      type: 'opportunity_update',
      title: `${fourth.name} opened your quote`,
      message: 'Third time this week.',
      at: moment(1, '20:30'),
      status: 'read',
      ...about(fourth),
    },
    { to: 'yusuf', ...handover },
    { to: 'nadia', ...handover },
    {
      to: 'tariq',
      type: 'task',
      title: 'Count the clearance corner',
      message: 'Before the weekend sale, please.',
      at: moment(1, '08:30'),
      entity_type: 'task',
    },
    ...['sara', 'omar', 'reem', 'khalid', 'layla', 'tariq', 'bilal'].map((to) => ({
      to,
      type: 'system_alert',
      title: 'Showroom opens at 12 on Friday',
      message: 'The air conditioning is serviced in the morning.',
      at: moment(2, '14:00'),
      entity_type: 'announcement',
      status: 'read',
    })),
  ];
}
