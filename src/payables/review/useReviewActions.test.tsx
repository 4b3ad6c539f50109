import { act, renderHook } from '@testing-library/react-native';
import { confirm } from '@/ui/asking/alerts';
import { doubtAboutInvoice } from '../billing/earlierBills';
import type { DocumentUploadRecord } from '../records';
import { postDocument } from './reviewSteps';
import { useCorrections } from './useCorrections';
import { useReviewActions } from './useReviewActions';

jest.mock('@/app/backend/client', () => ({ getCurrentUserId: () => 'nadia' }));
jest.mock('@/app/navigation/useLeaveScreen', () => ({ useLeaveScreen: jest.fn() }));
jest.mock('@/ui/asking/alerts');
jest.mock('@/ui/read/readAgain');
jest.mock('../billing/earlierBills');
jest.mock('./reviewSteps');

test('an invoice that a colleague may have billed is posted only by who says so', async () => {
  const document = { document_type: 'purchase_invoice', extracted_data: {} } as DocumentUploadRecord;
  const { result } = renderHook(() => useReviewActions(document, useCorrections(document), ''));
  jest.mocked(doubtAboutInvoice).mockResolvedValue('BILL-7 may be for the same goods.');
  jest.mocked(postDocument).mockResolvedValue({});
  const post = () => act(() => result.current.handlePost());
  jest.mocked(confirm).mockResolvedValueOnce(true).mockResolvedValueOnce(false);
  await post();
  expect(confirm).toHaveBeenLastCalledWith(
    'Already Billed?',
    expect.stringContaining('BILL-7'),
    'Post Anyway',
  );
  expect(postDocument).not.toHaveBeenCalled();
  jest.mocked(confirm).mockResolvedValue(true);
  await post();
  expect(postDocument).toHaveBeenCalledTimes(1);
});
