/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import type { QuoteRecord } from '@/quotes/quoteRecords';
import { convertQuoteToOrder } from '@/quotes/service/quoteConversion';
import { fetchQuoteById } from '@/quotes/service/quoteReads';
import { cancelQuote, updateQuote, updateQuoteStatus } from '@/quotes/service/quotes';
import { press, testPresses } from './everyPress';

/**
 * Checks cancelling, moving, editing and converting one demo quote. The entries share that quote,
 * so editing and converting first set the status they start from. Editing also needs the quote as
 * it was read beforehand, which passes from before to press through a variable of the module.
 */
const OASIS = demoId('company:oasis');
const [SARA, OMAR] = [demoId('user:sara'), demoId('user:omar')];
const QUOTE = demoId('quote:1');
/**
 * Filled by the edit entry's before and read when its press runs, so before has to finish first.
 */
let opened: QuoteRecord;

testPresses(OASIS, [SARA, OMAR], {
  'cancel a quote': press<string>({
    row: ['quotes', QUOTE],
    one: ['Too late', { status: 'cancelled', cancellation_reason: 'Too late' }],
    other: ['Too dear', { cancellation_reason: 'Too dear' }],
    // Both presses cancel, so the reason shows which one was kept.
    press: (reason) => cancelQuote(QUOTE, OASIS, SARA, reason),
  }),
  'move a quote': press<string>({
    row: ['quotes', QUOTE],
    one: ['sent', { status: 'sent' }],
    other: ['draft', { status: 'draft' }],
    press: (status) => updateQuoteStatus(QUOTE, status),
  }),
  'edit a quote': press<string>({
    row: ['quotes', QUOTE],
    one: ['Call first', { notes: 'Call first' }],
    other: ['Second gate', { notes: 'Second gate' }],
    // The reset must come before the read, or opened would hold the notes and status of an earlier
    // press.
    before: async () => {
      await sql(`update quotes set status = 'draft', notes = '' where id = $1`, [QUOTE]);
      opened = (await fetchQuoteById(QUOTE, OASIS)) as QuoteRecord;
    },
    // Both edits are handed the same opened quote, with empty notes, whichever text they write.
    press: (notes) => updateQuote(QUOTE, { notes }, opened),
  }),
  'turn a quote into an order': press<null>({
    row: ['quotes', QUOTE],
    one: [null, { status: 'converted' }],
    other: null,
    // The conversion starts from an accepted quote, whatever status the entries above gave it.
    before: () => sql(`update quotes set status = 'accepted' where id = $1`, [QUOTE]),
    press: () => convertQuoteToOrder(QUOTE, OASIS, SARA),
    undo: null,
  }),
});
