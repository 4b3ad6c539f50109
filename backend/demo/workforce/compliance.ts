/*
 * Seeds reminders about expiring papers, in every state from pending to resolved. ALERTS gives the
 * days left until each is due, and the function works out all dates from today, so the list
 * doesn't age.
 */
import type { Database } from '../../server/postgres/database';
import { EMPLOYEES } from '../company/employees';
import { day, moment } from '../days';
import { demoId } from '../ids';
import { workerId } from './workers';

/**
 * The fifth value is the days left; a negative one is already past due. Each login has to be in
 * EMPLOYEES, where its company is looked up.
 */
const ALERTS = [
  [
    'imran',
    'visa',
    'critical',
    'overdue',
    -4,
    'Residence visa has expired',
    'The renewal was filed late; a fine runs daily.',
  ],
  [
    'bilal',
    'certification',
    'high',
    'escalated',
    3,
    'Driving licence expires',
    'No deliveries without a valid licence.',
  ],
  [
    'yusuf',
    'labor_card',
    'high',
    'pending',
    1,
    'Labor card expires',
    'The form is signed and waits for the fee.',
  ],
  ['reem', 'passport', 'medium', 'pending', 20, 'Passport expires', 'Needed for the visa renewal.'],
  ['omar', 'contract', 'low', 'pending', 45, 'Contract is up for renewal', null],
  [
    'tariq',
    'certification',
    'medium',
    'acknowledged',
    12,
    'Forklift certificate expires',
    'The course is booked.',
  ],
  ['sara', 'medical', 'low', 'resolved', -15, 'Medical fitness test due', null],
  ['kiran', 'certification', 'high', 'pending', 9, 'Driving licence expires', 'The test is not yet booked.'],
  ['priya', 'contract', 'low', 'pending', 40, 'Contract is up for renewal', null],
] as const;

export async function seedCompliance(db: Database) {
  const hana = demoId('user:hana');
  // An alert is created 60 days before it is due: with -4 left it is due four days ago and was
  // created 64 days ago. Days left must stay below 60, or the creation would lie ahead. The
  // resolved one, due 15 days ago, was settled 18 days ago, after its creation and before its due
  // date.
  await db.insert(
    'wos_compliance_alerts',
    ALERTS.map(([login, alert_category, priority, status, daysLeft, title, description]) => ({
      company_id: demoId(`company:${EMPLOYEES.find((person) => person.login === login)?.company}`),
      worker_id: workerId(login),
      alert_category,
      priority,
      status,
      title,
      description,
      due_date: day(-daysLeft),
      created_at: moment(60 - daysLeft, '07:00'),
      ...(status === 'acknowledged' && { acknowledged_by: hana, acknowledged_at: moment(6, '10:15') }),
      ...(status === 'resolved' && { resolved_by: hana, resolved_at: moment(18, '14:40') }),
    })),
  );
}
