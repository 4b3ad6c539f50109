import { showAlert } from '@/ui/asking/alerts';
import type { QuoteRecord } from './quoteRecords';
import type { Asking } from './service/quoteApproval';

const OUTCOMES: Record<Asking, string> = {
  asked: 'is flagged for manager approval. Approvers have been notified.',
  'no approvers':
    'is flagged for approval, but no approvers were found. Ask an admin to configure approval rules.',
  'not sent':
    'is flagged for approval, but it is not confirmed that anybody was asked. Check your connection, then press "Send for approval" on the quote.',
};

/** Says after a save whether somebody was asked to approve the quote's discounts, and nothing where that isn't needed. */
export const tellOfApproval = (
  event: 'Created' | 'Updated' | null,
  { quote_number }: QuoteRecord,
  asking: Asking | null,
) =>
  asking &&
  showAlert(
    event ? `Quote ${event} — Approval Needed` : 'Approval Needed',
    ['Quote', quote_number, OUTCOMES[asking]].filter(Boolean).join(' '),
  );
