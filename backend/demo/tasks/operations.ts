/*
 * Gives the demo employees their tasks. A fixed list for each company is written first, with due
 * dates and creation times counted from today. A second statement then derives delivery reminders
 * from the sales orders, which must be stored by then, or none come about.
 */
import type { Database } from '../../server/postgres/database';
import type { CompanyName } from '../company/companies';
import { day, moment } from '../days';
import { demoId } from '../ids';

/**
 * People are given by login; the ids are made from them on insert.
 */
interface Task {
  to: string;
  /**
   * Left out when people set themselves a task; the assignee then also counts as the one who
   * assigned and created it.
   */
  from?: string;
  title: string;
  description?: string;
  /** In how many days it is due; a negative number for what is late. */
  due?: number;
  priority?: 'low' | 'medium' | 'high';
  status?: 'todo' | 'in_progress' | 'done';
}

/**
 * A task's position gives it its id and its share of the creation time, so inserting one in the
 * middle shifts both for those after it. The Record type demands a list for every company name.
 */
const TASKS: Record<CompanyName, Task[]> = {
  oasis: [
    {
      to: 'sara',
      from: 'khalid',
      title: 'Bring fabric samples to the Jumeirah villa',
      description: 'Boucle and linen in the warm tones; the client decides on the spot.',
      due: 0,
      priority: 'high',
    },
    { to: 'sara', title: 'Photograph the new dining corner', due: 3, priority: 'low', status: 'in_progress' },
    { to: 'sara', from: 'khalid', title: 'Relabel the oak coffee tables', due: -2, status: 'done' },
    {
      to: 'omar',
      from: 'khalid',
      title: 'Call back the hotel about 12 armchairs',
      due: -1,
      priority: 'high',
    },
    { to: 'omar', title: 'Refresh the window display', due: 5 },
    { to: 'reem', from: 'khalid', title: 'Confirm the weekend appointments by phone', due: 1 },
    {
      to: 'khalid',
      from: 'layla',
      title: 'Prepare the figures for the monthly meeting',
      due: 2,
      priority: 'high',
    },
    { to: 'layla', title: 'Sign the new lease for the Al Quoz warehouse', due: 6 },
    { to: 'yusuf', from: 'nadia', title: 'Bring the week’s cash to the bank', due: 0, priority: 'high' },
    {
      to: 'nadia',
      from: 'layla',
      title: 'Check the VAT return before it goes out',
      due: 4,
      priority: 'high',
    },
    { to: 'tariq', from: 'khalid', title: 'Make room for 24 bed frames', due: 2, status: 'in_progress' },
    { to: 'tariq', title: 'Count the dining chairs again', due: -1 },
    { to: 'bilal', from: 'tariq', title: 'Have the van’s left rear tyre changed', due: 0, priority: 'high' },
    { to: 'hana', from: 'layla', title: 'Plan the shifts for next month', due: 7 },
    { to: 'farah', from: 'layla', title: 'Ask Anatolia Rugs for next year’s prices', due: 3 },
  ],
  meridian: [
    {
      to: 'priya',
      from: 'arjun',
      title: 'Send the catalogue to the Powai architects',
      due: 1,
      priority: 'high',
    },
    { to: 'arjun', title: 'Choose the finishes for the Pune showroom', due: 4 },
    { to: 'dev', from: 'arjun', title: 'Match the bank statement of the last month', due: -1 },
  ],
};

/**
 * In rising order, because the index is used as a number of days: the higher the priority, the
 * longer ago the task was created.
 */
const PRIORITIES = ['low', 'medium', 'high'];

/** Tasks of the employees, and one for whoever sold an order that is soon to be delivered. */
export async function seedOperations(db: Database) {
  // Each company numbers its tasks from 1; its name in the key keeps the ids of the companies
  // apart.
  for (const [company, tasks] of Object.entries(TASKS)) {
    const companyId = demoId(`company:${company}`);
    // day counts backwards, hence the minus: due 3 becomes day(-3), three days ahead, at 17:00 in
    // the +04:00 zone for both companies. Comparing with undefined keeps 0 as today. Creation lies
    // 3 to 8 days back, before even the latest task fell due: the first of the list, with high
    // priority, gets 3 + 0 + 2 = 5 days.
    await db.insert(
      'tasks',
      tasks.map(
        ({ to, from = to, title, description, due, priority = 'medium', status = 'todo' }, index) => ({
          id: demoId(`task:${company}:${index + 1}`),
          company_id: companyId,
          title,
          description,
          status,
          priority,
          due_date: due === undefined ? null : `${day(-due)}T17:00:00+04:00`,
          assigned_to: demoId(`user:${to}`),
          assigned_by: demoId(`user:${from}`),
          created_by: demoId(`user:${from}`),
          task_type: 'general',
          created_at: moment(3 + (index % 4) + PRIORITIES.indexOf(priority), '10:15'),
        }),
      ),
    );
  }
  // Numbers the open orders of each seller by delivery date and keeps the two soonest, so nobody
  // gets more than two reminders. An order without a sales representative falls to its creator,
  // and one with neither is dropped. Deliveries before today are left out. The reminder is due a
  // day ahead: delivery on the 10th, call on the 9th. The seller fills all three user columns, and
  // the task takes over the order's creation time.
  await db.query(
    `insert into tasks (company_id, title, priority, due_date, assigned_to, assigned_by, created_by, task_type,
       entity_type, entity_id, created_at)
     select company_id, 'Call the customer before the delivery of ' || order_number, 'medium',
       expected_delivery_date - interval '1 day', seller, seller, seller, 'delivery', 'sales_order', id, created_at
     from (
       select *, coalesce(sales_representative_id, created_by) as seller,
         row_number() over (partition by coalesce(sales_representative_id, created_by) order by expected_delivery_date) as place
       from sales_orders
       where expected_delivery_date >= current_date and status not in ('draft', 'delivered', 'completed', 'cancelled')
     ) coming
     where place <= 2 and seller is not null`,
  );
}
