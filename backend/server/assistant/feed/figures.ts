/*
 * Defines further figures on quotes, receipts, leads, purchases, deliveries and staff, each as a
 * description with the SQL for its records. Those on a single record kind go through `counting`,
 * which adds the kind's own visibility and counting rules to the condition given here. The three
 * on attendance and compliance join tables themselves, so they must keep the order of six columns
 * that `makeClaim` expects, with null where there is nothing to give. Figures described as “in the
 * period” depend on the first and last day that the caller passes, whereas the others compare with
 * today or with a status.
 */
import type { ClaimKind } from '../claims/claims';
import { counting } from '../claims/counting';
import { DELIVERY, inPeriod, LEAD, LEAVE, PURCHASE, QUOTE, RECEIPT } from '../recordKinds';

/**
 * Narrows deliveries to those that the asking employee drives. `r` is the delivery note in the
 * query that `counting` builds, and `employee_id` comes from the row `asked`. The condition is
 * added to the role's own visibility, so somebody who may see all deliveries still gets only their
 * own stops and cash from the two figures that use it. A note without a driver never matches,
 * because a comparison with null is not true.
 */
const DRIVEN = 'r.driver_id = employee_id';

/** The feed's figures beside those that the assistant's answers use. Widgets and insights both count by them. */
export const FIGURES = {
  quotes: counting(
    QUOTE,
    'Quotes',
    'The quotes dated in the period, whatever became of them.',
    inPeriod(QUOTE),
  ),
  expiringQuotes: counting(
    QUOTE,
    'Quotes about to expire',
    'The totals of the open quotes whose validity ends within the next seven days.',
    `${QUOTE.open} and r.valid_until between today and today + 7 and r.quote_date > today - 120`,
    'money',
  ),
  received: counting(
    RECEIPT,
    'Received',
    'The completed receipts dated in the period.',
    inPeriod(RECEIPT),
    'money',
  ),
  leads: counting(LEAD, 'New leads', 'The leads that came in during the period.', inPeriod(LEAD)),
  untouchedLeads: counting(
    LEAD,
    'Leads not yet contacted',
    'The leads that are still in the stage "new".',
    `r.status = 'new'`,
  ),
  purchases: counting(
    PURCHASE,
    'Purchase orders',
    'The purchase orders dated in the period, without cancelled ones.',
    inPeriod(PURCHASE),
  ),
  latePurchases: counting(
    PURCHASE,
    'Late purchase orders',
    'The open purchase orders whose expected date has passed.',
    `${PURCHASE.open} and r.expected_date < today`,
  ),
  scheduled: counting(
    DELIVERY,
    'Stops planned',
    'The delivery notes dated in the period, without drafts and cancelled ones.',
    inPeriod(DELIVERY),
  ),
  delivered: counting(
    DELIVERY,
    'Stops delivered',
    'The delivery notes dated in the period that were delivered, in full or in part.',
    `${inPeriod(DELIVERY)} and r.status in ('delivered', 'partial')`,
  ),
  myStops: counting(
    DELIVERY,
    'Stops left today',
    'The open delivery notes of today that are assigned to you.',
    `${DRIVEN} and ${DELIVERY.open} and r.delivery_date = today`,
  ),
  cashHeld: counting(
    { ...DELIVERY, amount: 'r.cod_collected_amount' },
    'Cash not yet settled',
    'What you have collected on delivery and the cashier has not yet settled.',
    `${DRIVEN} and r.cod_collected and not r.cod_settled`,
    'money',
  ),
  leaveRequests: counting(
    LEAVE,
    'Leave to decide',
    'The leave requests that nobody has decided yet.',
    LEAVE.open,
  ),
  atWork: {
    label: 'At work today',
    basis: 'The employees who have punched in today, also late or for half a day.',
    unit: 'count',
    screen: 'teamdashboard',
    records: `select concat_ws(' ', first_name, last_name), work_date, employee_code, null, 'wos_attendance_daily', daily.id
              from asked join wos_attendance_daily daily using (company_id) join wos_workers worker on worker.id = worker_id
              where work_date = today and daily.status in ('present', 'late', 'half_day')`,
  },
  compliance: {
    label: 'Compliance alerts',
    basis: 'The compliance alerts that are pending, overdue or escalated.',
    unit: 'count',
    screen: 'compliancealerts',
    records: `select title, due_date, null::text, null, 'wos_compliance_alerts', id
              from asked join wos_compliance_alerts using (company_id) where status in ('pending', 'overdue', 'escalated')`,
  },
  daysWorked: {
    label: 'Days you worked',
    basis: 'The days of the period on which you were present, also late or for half a day.',
    unit: 'count',
    screen: 'attendancehistory',
    records: `select daily.status, work_date, null::text, null, 'wos_attendance_daily', daily.id
              from asked join wos_attendance_daily daily using (company_id) join wos_workers worker on worker.id = worker_id
              where worker.user_id = employee_id and work_date between first_day and last_day
                and daily.status in ('present', 'late', 'half_day')`,
  },
} satisfies Record<string, ClaimKind>;
