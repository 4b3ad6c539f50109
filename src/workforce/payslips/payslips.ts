/*
 * Reads a worker's payslips from payroll entries and turns them into the shapes that a list, a
 * detail view and a shared text need. The list and the detail go through the same filtered query
 * and the same row conversion, so they agree on which entries are visible and on their figures.
 * The detail adds attendance, payment data and the lines for earnings and deductions. The label
 * and the shared text work on converted payslips and read nothing themselves.
 */
import { oneOf } from '@/app/backend/joinedRow';
import { readAll } from '@/app/backend/readAll';
import { formatCurrency } from '@/ui/amounts/money';
import { formatPattern } from '@/ui/time/datePattern';
import { rowsOf } from '../companyRows';
import type { PayrollEntryRecord } from '../records';

/**
 * An entry in another status appears neither in the list nor by its id, since both reads filter on
 * these.
 */
const PAYSLIP_VISIBLE_STATUSES = ['approved', 'paid'] as const;
const MOST_PAYSLIPS = 24;

/**
 * The `!inner` join drops entries without a matching period, and `period:` names the joined row as
 * `summaryOf` reads it.
 */
const SUMMARY = `id, status, total_earnings, total_deductions, net_salary, paid_at,
  period:wos_payroll_periods!inner(id, name, start_date, end_date, pay_date)`;
/**
 * Extends the summary's columns because the detail passes the same row to `summaryOf`.
 */
const DETAIL = `${SUMMARY}, working_days, present_days, leave_days, overtime_hours, payment_mode, payment_reference,
  component_breakdown, components:wos_payroll_entry_components(component_id, component_type, amount, calculation_details)`;

/**
 * Both types follow from what the functions return, so a field added there reaches the callers'
 * types too.
 */
export type PayslipSummary = NonNullable<ReturnType<typeof summaryOf>>;
export type PayslipDetail = NonNullable<Awaited<ReturnType<typeof getMyPayslipDetail>>>;

/**
 * Turns text into a number, and whatever is missing or unreadable into 0: '1250.50' gives 1250.5,
 * null and 'abc' give 0.
 */
const figure = (value: unknown) => Number(value) || 0;

/**
 * Any new read of payslips should start here, or it loses the limits on worker and status.
 */
const visibleEntries = (companyId: string, workerId: string, columns: string) =>
  rowsOf('wos_payroll_entries', companyId, { columns })
    .eq('worker_id', workerId)
    .in('status', PAYSLIP_VISIBLE_STATUSES);

function summaryOf(entry: PayrollEntryRecord) {
  const period = oneOf(entry.period);
  if (!period) return null;
  return {
    id: entry.id,
    period_start: period.start_date,
    period_end: period.end_date,
    pay_date: period.pay_date,
    period_name: period.name,
    gross_earnings: figure(entry.total_earnings),
    total_deductions: figure(entry.total_deductions),
    net_pay: figure(entry.net_salary),
    status: entry.status,
    paid_at: entry.paid_at,
  };
}

/**
 * The newest come first, and the cut has to follow the sort: of 30 entries the 24 with the latest
 * period start remain. Entries without a period are dropped before that, so they don't use up
 * places.
 */
export async function getMyPayslips(companyId: string, workerId: string): Promise<PayslipSummary[]> {
  const entries = await readAll<PayrollEntryRecord>(() => visibleEntries(companyId, workerId, SUMMARY));
  return entries
    .flatMap((entry) => summaryOf(entry) ?? [])
    .sort((a, b) => b.period_start.localeCompare(a.period_start))
    .slice(0, MOST_PAYSLIPS);
}

/**
 * Joins two sources into one shape: the component rows, then those breakdown lines whose id starts
 * with two underscores. Other breakdown lines are left out.
 */
function linesOf({ components = [], component_breakdown: breakdown }: PayrollEntryRecord) {
  const adjustments = (Array.isArray(breakdown) ? breakdown : []).filter(
    (line) => typeof line?.componentId === 'string' && line.componentId.startsWith('__'),
  );
  return [
    ...components.map((line) => ({
      type: line.component_type,
      label: line.calculation_details?.name || line.component_type,
      amount: line.amount,
    })),
    ...adjustments.map((line) => ({
      type: line.componentType ?? '',
      label: line.name || 'Adjustment',
      amount: line.amount,
    })),
  ];
}

/** Null when the entry is not the worker's, or not approved yet. */
export async function getMyPayslipDetail(companyId: string, workerId: string, entryId: string) {
  // The id only narrows the worker's own entries, so a colleague's id finds no row.
  const query = visibleEntries(companyId, workerId, DETAIL).eq('id', entryId);
  // No row gives null while a failed query throws, so a caller can tell "not there" from "could
  // not read".
  const { data: entry } = await query.maybeSingle<PayrollEntryRecord>().throwOnError();
  const summary = entry && summaryOf(entry);
  if (!entry || !summary) return null;
  // Picks lines by type, in their order. A line whose type is none of the three asked for below
  // shows up in neither list.
  const lines = (...types: string[]) =>
    linesOf(entry)
      .filter(({ type }) => types.includes(type))
      .map(({ label, amount }) => ({ label, amount: figure(amount) }));
  return {
    ...summary,
    working_days: figure(entry.working_days),
    present_days: figure(entry.present_days),
    leave_days: figure(entry.leave_days),
    overtime_hours: figure(entry.overtime_hours),
    payment_mode: entry.payment_mode,
    payment_reference: entry.payment_reference,
    earnings: lines('earning', 'reimbursement'),
    deductions: lines('deduction'),
  };
}

/**
 * An empty name falls back to the month as well, such as "March 2024" for a period that starts in
 * that month.
 */
export const periodLabel = (payslip: PayslipSummary) =>
  payslip.period_name || formatPattern(payslip.period_start, 'MMMM yyyy');

export const sharedPayslip = (payslip: PayslipSummary) => ({
  title: `Payslip - ${periodLabel(payslip)}`,
  message: [
    `Payslip for ${periodLabel(payslip)}`,
    '',
    `Gross Earnings: ${formatCurrency(payslip.gross_earnings)}`,
    `Deductions: ${formatCurrency(payslip.total_deductions)}`,
    `Net Pay: ${formatCurrency(payslip.net_pay)}`,
  ].join('\n'),
});
