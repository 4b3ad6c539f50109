/*
 * Tells what open sales orders wait for, either the one whose number the question contains or
 * those past their due date. The reader limits what is seen, `recordsOf` fetches the open orders,
 * and `waitsFor` supplies the reason shown in both the sentence and the table.
 */
import { waitsFor } from '../feed/journeyPosts';
import { recordsOf } from '../feed/records';
import { ORDER } from '../recordKinds';
import { counted, link, shortDay, type Topic } from './topic';

const SHOWN = 5;
/**
 * Letters, a hyphen and a digit at the end: "Why is so-1042 stuck?" gives `so-1042`, while
 * "on-hold" has no digit and is passed over.
 */
const ORDER_NUMBER = /\b[a-z]+-[\w-]*\d\b/i;

/** What an order waits for. A question that names none is about those that are late, the longest first. */
export const blockedOrders: Topic = {
  words: /\b(blocked|stuck|held up|on hold)\b/i,
  agent: 'Orders',
  doing: 'Looking at what the orders wait for…',
  async answer(reader, question) {
    if (!reader.sight(ORDER.screen)) return null;
    const number = question.match(ORDER_NUMBER)?.[0].toUpperCase();
    const open = await recordsOf(reader, { kinds: [ORDER], where: () => ORDER.open }, ORDER, 500);
    // An order without a due date is not late, nor is one due today.
    const late = open.filter(({ due }) => due && due < reader.today);
    // A named order is sought among all open ones, so it need not be late. Sorting changes only
    // `late`, which is already a copy.
    const asked = number
      ? open.filter((order) => order.number.toUpperCase() === number)
      : late.sort((a, b) => String(a.due).localeCompare(String(b.due)));

    const nothing = number ? `${number} is not among the open orders.` : 'No open order is late.';
    const [first] = asked;
    // This is built even when nothing was found, hence the optional chaining; the narrative then
    // takes `nothing` instead.
    const found = number
      ? `**${first?.number}** waits for: **${first && waitsFor(first)}**.`
      : `${counted(asked.length, 'open order is', 'open orders are')} late. **${first?.number}** waits the longest, for: **${first && waitsFor(first)}**.`;
    return {
      headline: 'What orders wait for',
      narrative: first ? found : nothing,
      blocks: [
        ...(first
          ? [
              {
                type: 'table' as const,
                columns: [
                  { key: 'due', label: 'Due', align: 'right' },
                  { key: 'waits', label: 'Waits for' },
                  { key: 'order', label: 'Order' },
                ],
                rows: asked.slice(0, SHOWN).map((order) => ({
                  due: shortDay(order.due),
                  waits: waitsFor(order) ?? '',
                  order: [order.number, order.party?.name].filter(Boolean).join(' · '),
                })),
                source: 'Sales orders',
                truncated: asked.length > SHOWN ? { shown: SHOWN, total: asked.length } : undefined,
              },
            ]
          : []),
        link('Open orders', '/sales/orders'),
      ],
    };
  },
};
