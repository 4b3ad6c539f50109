import { daysBetween } from '@/app/company/tenantClock';
import type { SalesOrderRecord } from './orderRecords';

export interface OrderMarks {
  /** Whole days since the order's date. */
  days_pending: number;
  is_overdue: boolean;
  is_stalled: boolean;
}

const CLOSED = ['delivered', 'completed', 'cancelled'];
const WAITING = ['draft', 'confirmed'];

type Dated = Pick<SalesOrderRecord, 'status' | 'order_date' | 'expected_delivery_date'>;

/** What is late about an order on the company's day `today`. An order that is due today is still in time. */
export function orderMarks({ status, order_date, expected_delivery_date }: Dated, today: string): OrderMarks {
  const days_pending = Math.floor(daysBetween(order_date, today));
  return {
    days_pending,
    is_overdue: !!expected_delivery_date && expected_delivery_date < today && !CLOSED.includes(status),
    is_stalled: days_pending > 7 && WAITING.includes(status),
  };
}
