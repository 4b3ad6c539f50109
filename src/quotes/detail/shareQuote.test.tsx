/*
 * Checks which phone numbers open a WhatsApp chat and which fall back to the share sheet, with the
 * platform calls replaced by spies.
 */
import { Linking, Share } from 'react-native';
import type { QuoteRecord } from '@/quotes/quoteRecords';
import { shareQuote } from './shareQuote';

jest.spyOn(Linking, 'canOpenURL').mockResolvedValue(true);
const openURL = jest.spyOn(Linking, 'openURL').mockResolvedValue(undefined);
const share = jest.spyOn(Share, 'share').mockResolvedValue({ action: Share.sharedAction });

// Null marks numbers without a country code, texts with two numbers, and a missing phone.
test.each([
  ['+971 50 123 4567', '971501234567'],
  ['00971 50 123 4567', '971501234567'],
  ['(+965) 1234-5678', '96512345678'],
  ['91 98555 12345', '919855512345'],
  ['98555 12345', null],
  ['333 4444 / 333 5555', null],
  ['+965 1234 5678, +965 1234 5679', null],
  ['050 123 4567', null],
  ['04 333 4444', null],
  [null, null],
])('a quote for %s goes to the WhatsApp number %s, or else to the share sheet', async (phone, number) => {
  // Clears the recorded calls of the previous row but keeps the mocked answers.
  jest.clearAllMocks();
  await shareQuote({ customer: { phone }, items: [] } as unknown as QuoteRecord);
  expect(openURL.mock.calls).toEqual(
    number ? [[expect.stringContaining(`whatsapp://send?phone=${number}&text=`)]] : [],
  );
  expect(share).toHaveBeenCalledTimes(number ? 0 : 1);
});
