import { act, renderHook } from '@testing-library/react-native';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { askWhetherBilled } from '../billing/askWhetherBilled';
import { earlierBillsForInvoice } from '../billing/earlierBills';
import { tieDocument } from '../billing/tieToBill';
import type { DocumentUploadRecord, VendorBillRecord } from '../records';
import { postDocument } from './reviewSteps';
import { useCorrections } from './useCorrections';
import { useReviewActions } from './useReviewActions';

jest.mock('@/app/backend/client', () => ({ getCurrentUserId: () => 'nadia' }));
jest.mock('@/app/navigation/useLeaveScreen', () => ({ useLeaveScreen: jest.fn() }));
jest.mock('@/ui/asking/alerts');
jest.mock('@/ui/read/readAgain');
jest.mock('../billing/askWhetherBilled');
jest.mock('../billing/tieToBill');
jest.mock('../billing/earlierBills');
jest.mock('./reviewSteps');

test('an invoice that a colleague may have billed is posted only by who says so', async () => {
  const document = { document_type: 'purchase_invoice', extracted_data: {} } as DocumentUploadRecord;
  const { result } = renderHook(() => useReviewActions(document, useCorrections(document), ''));
  const bill = { bill_number: 'BILL-7' } as VendorBillRecord;
  jest.mocked(earlierBillsForInvoice).mockResolvedValue([bill]);
  jest.mocked(postDocument).mockResolvedValue({});
  jest.mocked(confirm).mockResolvedValue(true);
  async function post(answer: Awaited<ReturnType<typeof askWhetherBilled>>) {
    jest.mocked(askWhetherBilled).mockResolvedValueOnce(answer);
    await act(() => result.current.handlePost());
    return [tieDocument, postDocument].map((write) => jest.mocked(write).mock.calls.length);
  }
  expect(await post(null)).toEqual([0, 0]);
  expect(askWhetherBilled).toHaveBeenCalledWith([bill], { what: 'This invoice', no: 'No, post it' });
  expect(await post({ bill })).toEqual([1, 0]);
  expect(showAlert).toHaveBeenLastCalledWith('Success', 'Document posted as BILL-7', expect.anything());
  expect(await post({})).toEqual([1, 1]);
});
