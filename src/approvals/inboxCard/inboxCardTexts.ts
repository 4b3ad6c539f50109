/** No screen uses this file yet. */

import { DAY_MS } from '@/app/company/tenantClock';
import type { InboxItem } from '@/approvals/inbox/inboxRecords';
import { formatShortDate } from '@/ui/time/dates';

const NEAR: Readonly<Record<number, string>> = { 0: 'today', 1: 'tomorrow', [-1]: 'yesterday' };

/** "Due tomorrow", "Due Mar 5" */
export function dueLine(dueDate: string, now = Date.now()): string {
  const days = Math.ceil((Date.parse(dueDate) - now) / DAY_MS);
  return `Due ${NEAR[days] ?? formatShortDate(dueDate)}`;
}

/** Why an approval is late: the reason given with it, else the days since it was due. */
export function overdueLine({ type, runtime, context }: InboxItem, now = Date.now()): string | null {
  if (type !== 'approval') return null;
  const reason = runtime?.why?.find((why) => /overdue/i.test(why));
  if (reason) return reason;
  const days = Math.floor((now - Date.parse(context?.dueDate ?? '')) / DAY_MS);
  return days > 0 ? `${days}d overdue` : null;
}
