/** @jest-environment ./backend/testing/environment.ts */
import { hurryRetries, loseFrom } from '@backend/testing/network';
import { insert } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { openPurchasing } from '../testRows';
import { fetchThreadMessages, sendMessage } from './messages';
import { createSupplierThread, fetchSupplierThreads, markThreadAsRead, updateThreadStatus } from './threads';

// The test below loses an answer on purpose; without this it would wait out the retries at their
// usual pace.
beforeAll(hurryRetries);

test('a conversation is answered once, read and resolved', async () => {
  const { company_id, teak } = await openPurchasing();
  const { id: thread_id } = await createSupplierThread({ supplier_id: teak, subject: 'Late chairs' });
  // Written straight to the table, since `sendMessage` can only write as an internal user.
  await insert('supplier_messages', [
    { company_id, thread_id, sender_type: 'supplier', content: 'Which order?' },
  ]);
  const answer = { thread_id, content: 'This one', attachments: [{ file_name: 'po.pdf', file_url: 'po' }] };
  const id = newId();
  // The commit gets no answer until `restore` runs, so the first send rejects. The second uses the
  // same id and must not add another message.
  const restore = loseFrom('POST rpc/commit_writes');
  await expect(sendMessage(answer, id)).rejects.toThrow();
  restore();
  await sendMessage(answer, id);
  // Two messages are the supplier's question and one answer, not two. Only the question is unread.
  expect(await fetchSupplierThreads(teak)).toMatchObject([
    { status: 'open', message_count: 2, unread_count: 1 },
  ]);

  await markThreadAsRead(thread_id);
  await updateThreadStatus(thread_id, 'resolved');
  expect(await fetchSupplierThreads(teak)).toMatchObject([
    { unread_count: 0, resolved_at: expect.any(String) },
  ]);
  // The oldest comes first, so the question without files precedes the answer with its one file.
  expect(await fetchThreadMessages(thread_id)).toMatchObject([
    { is_read: true, attachments: [] },
    { sender_name: 'Farah', visibility: 'external', attachments: [{ file_name: 'po.pdf' }] },
  ]);
});
