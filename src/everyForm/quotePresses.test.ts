/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { cancelQuote, updateQuoteStatus } from '@/quotes/service/quotes';
import { press, testPresses } from './everyPress';

const OASIS = demoId('company:oasis');
const [SARA, OMAR] = [demoId('user:sara'), demoId('user:omar')];
const QUOTE = demoId('quote:1');

testPresses(OASIS, [SARA, OMAR], {
  'cancel a quote': press<string>({
    row: ['quotes', QUOTE],
    one: ['Too late', { status: 'cancelled', cancellation_reason: 'Too late' }],
    other: ['Too dear', { cancellation_reason: 'Too dear' }],
    press: (reason) => cancelQuote(QUOTE, OASIS, SARA, reason),
  }),
  'move a quote': press<string>({
    row: ['quotes', QUOTE],
    one: ['sent', { status: 'sent' }],
    other: ['draft', { status: 'draft' }],
    press: (status) => updateQuoteStatus(QUOTE, status),
  }),
});
