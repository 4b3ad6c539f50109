/*
 * Checks the case in which a photo reaches the server but the answer is lost. The first upload
 * fails, the list fetched afterwards already contains the photo, and sending it again must not
 * show it twice. Uploading, listing, picking and alerts are all mocked, so the test plays the
 * server and the user itself.
 */
import { act, renderHook } from '@testing-library/react-native';
import { choosePhoto } from '@/platform/files/pickers';
import { showAlert } from '@/ui/asking/alerts';
import { getGRNDocuments, uploadGRNDocument } from '../receipts/evidence';
import type { GrnDocumentRecord } from '../records';
import type { ReceiveFlowData } from './flowData';
import { useEvidence } from './useEvidence';

jest.mock('@/app/backend/client', () => ({ getCurrentUserId: () => 'tariq' }));
jest.mock('@/platform/files/pickers', () => ({ choosePhoto: jest.fn() }));
jest.mock('@/ui/asking/alerts');
jest.mock('../receipts/evidence', () => ({ getGRNDocuments: jest.fn(), uploadGRNDocument: jest.fn() }));
jest.mock('../receipts/scannedDocuments', () => ({}));

test('a photo that was stored without an answer is shown once after it is sent again', async () => {
  jest.spyOn(console, 'error').mockImplementation();
  jest.mocked(choosePhoto).mockResolvedValue('file:///sofa.jpg');
  const stored = { id: 'photo', document_type: 'photo' } as GrnDocumentRecord;
  jest
    .mocked(uploadGRNDocument)
    .mockRejectedValueOnce(new Error('Network request failed'))
    .mockResolvedValue(stored);
  // The server's list contains the photo although its upload was rejected, which is what a lost
  // answer looks like.
  jest.mocked(getGRNDocuments).mockResolvedValue([stored]);
  const data = { documents: [], photoUrls: {}, linkedDocument: null } as unknown as ReceiveFlowData;
  const { result } = renderHook(() => useEvidence('oasis', 'tariq', 'receipt', data));

  result.current.handleAddPhoto();
  // The third argument of `showAlert` is the list of buttons. The second button, "Choose from
  // Library", is taken, so the order in `handleAddPhoto` matters here.
  const [, fromLibrary] = jest.mocked(showAlert).mock.calls[0]?.[2] ?? [];
  await act(async () => fromLibrary?.onPress?.());
  expect(result.current.documents).toEqual([stored]);
  // The second try returns a document with the same id, which has to replace the listed one.
  await act(async () => result.current.unsent?.sendAgain());
  expect(result.current.documents).toEqual([stored]);
  expect(result.current.unsent).toBeNull();
});
