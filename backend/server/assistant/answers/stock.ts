/*
 * Lists the products at or below their stock threshold, emptiest first, from a single claim that
 * gives both the count and the rows.
 */
import { makeClaim } from '../claims/claims';
import { CLAIM_KINDS } from '../claims/kinds';
import { counted, link, listed, metric, type Topic } from './topic';

export const stock: Topic = {
  words: /\b(stock|inventory|reorder|running low)\b/i,
  agent: 'Inventory',
  doing: 'Counting the stock…',
  async answer(reader) {
    const low = await makeClaim(reader, CLAIM_KINDS.lowStock);
    if (!low) return null;
    // Sorted before `listed` cuts the table to its first rows, and on a copy so that the claim
    // keeps its own order. A missing amount counts as 0: 4, null, 1 become null, 1, 4.
    const evidence = [...low.evidence].sort((a, b) => (a.amount ?? 0) - (b.amount ?? 0));
    return {
      headline: 'Low stock',
      narrative: `Stock is at or below its threshold for **${counted(low.value, 'product')}**.`,
      blocks: [
        { type: 'metrics', items: [metric(low, 'Warehouse stock')] },
        ...listed(
          { ...low, evidence },
          {
            title: 'Running out',
            heads: ['Product', 'Left'],
            source: 'On hand in all warehouses',
            fact: ({ amount }) => String(amount),
            signal: ({ amount }) => ((amount ?? 0) > 0 ? 'amber' : 'red'),
          },
        ),
        link('Open inventory', 'InventoryHub'),
      ],
    };
  },
};
