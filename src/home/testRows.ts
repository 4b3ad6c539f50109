/*
 * Builds a deck item from an id and fixed defaults, each of which `more` can override: the id "7"
 * gives "Title 7" and "order-7".
 */
import type { InsightDeckItem } from '@/app/assistant/assistantRecords';

export const deckItem = (id: string, more: Partial<InsightDeckItem> = {}) =>
  ({
    id,
    category: 'receivables',
    severity: 'normal',
    title: `Title ${id}`,
    narrative: '',
    action_options: [],
    claim_ids: {},
    subject_type: 'sales_order',
    subject_id: `order-${id}`,
    ...more,
  }) as InsightDeckItem;
