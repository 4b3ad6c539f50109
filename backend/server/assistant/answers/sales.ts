import { shiftIsoDate } from '@/app/company/tenantClock';
import { formatCurrency } from '@/ui/amounts/money';
import { makeClaim, type Period } from '../claims/claims';
import { CLAIM_KINDS } from '../claims/kinds';
import { todayOf } from '../sight';
import { counted, figure, link, listed, metric, shortDay, type Topic } from './topic';

const DAY = 86_400_000;

function periodIn(question: string, today: string): (Period & { name: string }) | null {
  const first = `${today.slice(0, 8)}01`;
  const yesterday = shiftIsoDate(today, -1);
  const lastMonthEnd = shiftIsoDate(first, -1);
  if (/today/i.test(question)) return { name: 'today', from: today, to: today };
  if (/yesterday/i.test(question)) return { name: 'yesterday', from: yesterday, to: yesterday };
  if (/week/i.test(question)) return { name: 'in the last 7 days', from: shiftIsoDate(today, -6), to: today };
  if (/last month/i.test(question))
    return { name: 'last month', from: `${lastMonthEnd.slice(0, 8)}01`, to: lastMonthEnd };
  return /this month/i.test(question) ? { name: 'this month', from: first, to: today } : null;
}

export const sales: Topic = {
  words: /\b(sales?|sold|sell|revenue|turnover)\b/i,
  agent: 'Sales',
  doing: 'Adding up the orders…',
  async answer({ db, employee, question }) {
    const today = await todayOf(db, employee);
    const named = periodIn(question, today);
    const period = named ?? { name: 'in the last 30 days', from: shiftIsoDate(today, -29), to: today };
    const days = (Date.parse(period.to) - Date.parse(period.from)) / DAY + 1;
    const before = { from: shiftIsoDate(period.from, -days), to: shiftIsoDate(period.from, -1) };
    const [now, earlier] = await Promise.all(
      [period, before].map((span) => makeClaim(db, employee, CLAIM_KINDS.sales, span)),
    );
    if (!now || !earlier) return null;

    const change = earlier.value ? Math.round((now.value / earlier.value - 1) * 100) : null;
    const direction = change ? (change > 0 ? 'up' : 'down') : 'flat';
    const delta =
      change === null ? undefined : { direction, good: change >= 0, value: `${Math.abs(change)}%` };
    const span = ({ from, to }: Period) => `${shortDay(from)} – ${shortDay(to)}`;
    return {
      headline: `Sales ${period.name}`,
      narrative: `${now.owner_id ? 'You' : 'The company'} sold **${figure(now)}** in ${counted(now.record_count, 'order')} ${period.name}, against ${figure(earlier)} in the ${counted(days, 'day')} before.`,
      blocks: [
        { type: 'metrics', items: [{ ...metric(now, 'Sales orders'), delta }] },
        ...listed(now, {
          title: 'Largest orders',
          heads: ['Order', 'Total'],
          source: 'Sales orders',
          fact: ({ amount }) => formatCurrency(amount, now.unit),
        }),
        {
          type: 'assumptions',
          items: [
            { label: 'Period', value: span(period), source: named ? 'user' : 'assumed' },
            { label: 'Compared with', value: span(before), source: 'assumed' },
          ],
        },
        link('Open orders', '/sales/orders'),
      ],
      suggestedFollowUps: ['Who owes us money?'],
    };
  },
};
