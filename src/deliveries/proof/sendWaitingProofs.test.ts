/*
 * Checks whom `sendWaitingProofs` alerts about a refused proof, and how often, with the drain, the
 * alert and the signed-in user mocked.
 */
import { showAlert } from '@/ui/asking/alerts';
import { podStore } from './podStore';
import { sendWaitingProofs } from './sendWaitingProofs';

/**
 * The mock reads this at each call, so assigning another name changes the signed-in user.
 */
let mockUser = 'sara';
jest.mock('@/app/backend/client', () => ({ getCurrentUserId: () => mockUser }));
jest.mock('@/ui/asking/alerts', () => ({ showAlert: jest.fn() }));
jest.mock('./podQueue', () => ({ drainPodQueue: async () => ({ remaining: 0 }) }));

test('a driver is told once of a proof that was refused while a colleague was signed in, and again after another refusal', async () => {
  const refused = { id: 'proof', driverId: 'imran', deliveryNumber: 'DN-7', reason: 'Closed' };
  const read = jest.spyOn(podStore, 'read').mockResolvedValue({ queue: [], refused: [refused] } as never);
  const told = jest.mocked(showAlert).mock.calls;
  await sendWaitingProofs();
  expect(told).toEqual([]);

  mockUser = 'imran';
  await sendWaitingProofs();
  await sendWaitingProofs();
  expect(told).toEqual([['Proof Not Accepted', expect.stringContaining('DN-7: Closed')]]);

  // One read without refused proofs empties the list of those told, so the same id is announced
  // once more.
  read.mockResolvedValueOnce({ queue: [], refused: [] });
  await sendWaitingProofs();
  await sendWaitingProofs();
  expect(told).toHaveLength(2);
});
