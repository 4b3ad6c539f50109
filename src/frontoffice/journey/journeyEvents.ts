import { localDate } from '@/app/company/tenantClock';
import { formatCurrency } from '@/ui/amounts/money';
import { dayOf } from '@/ui/time/dates';
import type { SessionDetail } from '../detail/sessionDetail';
import { getStatusConfig } from '../sessions/wording';
import { personalName } from '../workerName';
import type { Journey, JourneyInvoice, JourneyOrder, JourneyQuote } from './journey';

export interface SessionJourneyEvent {
  id: string;
  type: 'session_started' | 'session_ended' | 'quote_created' | 'order_created' | 'invoice_created';
  title: string;
  description: string;
  /** An instant, or a calendar day where no time is known. */
  timestamp: string;
}

export const quoteTotal = ({ grand_total, items }: JourneyQuote) =>
  `${formatCurrency(grand_total)}${Array.isArray(items) ? ` · ${items.length} items` : ''}`;

/** How far an order is paid. Nothing is owed on a cancelled one. */
export const orderState = ({ status, payment_status }: JourneyOrder) =>
  status === 'cancelled' ? status : payment_status || status;

/** An invoice's date has no time. Where it was written on that very day, the row's creation has one. */
const invoiceTime = ({ invoice_date, created_at }: JourneyInvoice) =>
  invoice_date && invoice_date !== localDate(new Date(created_at)) ? invoice_date : created_at;

/** Puts a date without a time at the end of its day. */
const instantOf = ({ timestamp }: SessionJourneyEvent) =>
  dayOf(timestamp)?.setHours(23, 59, 59, 999) ?? Date.parse(timestamp);

type Session = Pick<SessionDetail, 'started_at' | 'ended_at' | 'status' | 'outcome' | 'salesman'>;

/** The session's start and end among the customer's documents, the oldest first. */
export function journeyEvents(
  session: Session,
  { quotes, orders, invoices }: Journey,
): SessionJourneyEvent[] {
  const events: SessionJourneyEvent[] = [
    {
      id: 'session-start',
      type: 'session_started',
      title: 'Session Started',
      description: `Assigned to ${personalName(session.salesman) ?? 'salesman'}`,
      timestamp: session.started_at,
    },
  ];
  if (session.ended_at)
    events.push({
      id: 'session-end',
      type: 'session_ended',
      title: `Session ${getStatusConfig(session.status).label}`,
      description: session.outcome ?? '',
      timestamp: session.ended_at,
    });
  for (const quote of quotes)
    events.push({
      id: `quote-${quote.id}`,
      type: 'quote_created',
      title: `Quote ${quote.quote_number || '#'}`,
      description: `${quoteTotal(quote)} · ${quote.status}`,
      timestamp: quote.created_at,
    });
  for (const order of orders)
    events.push({
      id: `order-${order.id}`,
      type: 'order_created',
      title: `Order ${order.order_number}`,
      description: `${formatCurrency(order.grand_total)} · ${orderState(order)}`,
      timestamp: order.created_at,
    });
  for (const invoice of invoices)
    events.push({
      id: `invoice-${invoice.id}`,
      type: 'invoice_created',
      title: `Invoice ${invoice.invoice_number || '#'}`,
      description: `${formatCurrency(invoice.total)} · Paid: ${formatCurrency(invoice.paid_amount)} · ${invoice.status}`,
      timestamp: invoiceTime(invoice),
    });
  return events.sort((one, other) => instantOf(one) - instantOf(other));
}
