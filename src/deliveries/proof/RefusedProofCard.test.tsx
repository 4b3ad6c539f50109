import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { completeDelivery } from './completeDelivery';
import { podStore, type RefusedProof } from './podStore';
import { RefusedProofCard } from './RefusedProofCard';

jest.mock('@/app/backend/client', () => ({
  getCurrentCompanyId: () => 'oasis',
  getCurrentUserId: () => 'bilal',
}));
jest.mock('./completeDelivery', () => ({ completeDelivery: jest.fn(), OnlyCashRecorded: class {} }));

const PROOF = {
  id: '0b0f5e6a-0000-4000-8000-000000000001',
  companyId: 'oasis',
  deliveryNumber: 'DN-1',
  queuedAt: '2026-03-01T10:00:00.000Z',
  photoLocalUris: [] as string[],
  uploaded: {},
  reason: 'Closed',
} as RefusedProof;

test('a proof that is tried again in a dead spot leaves by itself once the network is back', async () => {
  await podStore.change(() => ({ queue: [], refused: [PROOF] }));
  const sent = jest.mocked(completeDelivery).mockRejectedValue(new TypeError('Network request failed'));
  render(<RefusedProofCard proof={PROOF} />);
  jest.useFakeTimers();
  fireEvent.press(screen.getByText('Try again'));
  await waitFor(() => expect(sent).toHaveBeenCalled());
  await act(() => jest.advanceTimersByTimeAsync(1_000));
  sent.mockResolvedValue({ success: true, status: 'delivered' });
  await act(() => jest.advanceTimersByTimeAsync(60_000));
  expect(await podStore.read()).toEqual({ queue: [], refused: [] });
});
