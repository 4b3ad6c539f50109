/*
 * Compares sales in a period with the equally long stretch before it. The question's words choose
 * the period, two claims of the same kind give the figures, and the assumptions block tells the
 * reader which dates were used and whether the question set them.
 */
import { formatCurrency } from '@/ui/amounts/money';
import { makeClaim, type Period } from '../claims/claims';
import { CLAIM_KINDS } from '../claims/kinds';
import { daysIn, lastDays, presetDays, shifted } from '../feed/periods';
import { counted, figure, link, listed, metric, shortDay, type Topic } from './topic';

/** As Home's figures can be asked for. */
const PERIODS = ['today', 'yesterday', 'this week', 'last week', 'this month', 'last month', 'this year'];

export const sales: Topic = {
  words: /\b(sales?|sold|sell|revenue|turnover)\b/i,
  agent: 'Sales',
  doing: 'Adding up the orders…',
  async answer(reader, question) {
    // The first phrase in the list that occurs wins, wherever it stands in the question. "This
    // week" becomes `this_week` for the preset; without a phrase, the last 30 days are taken.
    const asked = PERIODS.find((words) => question.toLowerCase().includes(words));
    const named = asked && presetDays(asked.replace(' ', '_'), reader.today);
    const period = named || lastDays(reader.today, 30);
    const when = asked ?? 'in the last 30 days';
    const days = daysIn(period);
    // Ends the day before the period starts, so the two never overlap: seven days from 8 June are
    // set against the seven that end on 7 June.
    const before = lastDays(shifted(period.from, -1), days);
    const [now, earlier] = await Promise.all(
      [period, before].map((span) => makeClaim(reader, CLAIM_KINDS.sales, span)),
    );
    if (!now || !earlier) return null;

    // With no earlier sales there is nothing to divide by, so no change is shown. Otherwise 1,200
    // after 1,000 gives 20, shown as up 20%, and 900 gives -10, shown as down 10%. A change that
    // rounds to 0 is flat and counts as good.
    const change = earlier.value ? Math.round((now.value / earlier.value - 1) * 100) : null;
    const direction = change ? (change > 0 ? 'up' : 'down') : 'flat';
    const delta =
      change === null ? undefined : { direction, good: change >= 0, value: `${Math.abs(change)}%` };
    const span = ({ from, to }: Period) => `${shortDay(from)} – ${shortDay(to)}`;
    return {
      headline: `Sales ${when}`,
      narrative: `${now.owner_id ? 'You' : 'The company'} sold **${figure(now)}** in ${counted(now.record_count, 'order')} ${when}, against ${figure(earlier)} in the ${counted(days, 'day')} before.`,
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
