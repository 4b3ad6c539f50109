/*
 * Gives screens a function that starts a delivery: it takes the phone's position if there is one,
 * has `startDelivery` change the note, and tells the user what went wrong. Without a user or
 * company it does nothing.
 */
import { isInDoubt } from '@/app/backend/failures';
import { useAuth } from '@/app/signin/useAuth';
import { Refusal } from '@/app/waiting/refusal';
import { showAlert } from '@/ui/asking/alerts';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';
import { positionIfAny } from './positionIfAny';
import { readDeliveriesAgain } from './readDeliveriesAgain';
import { startDelivery } from './stopChanges';

interface StartOptions {
  position?: Parameters<typeof positionIfAny>[1];
  /** What is said when the start fails for no reason of the note's own. */
  failure: string;
  onStarted: (noteId: string) => void;
}

/** Starts a delivery as the signed-in user, once at a time. */
export function useStart({ position, failure, onStarted }: StartOptions) {
  const { user, companyId } = useAuth();
  return useSingleRun(async (deliveryId: string) => {
    if (!companyId || !user) return;
    try {
      const here = await positionIfAny('Could not get location for start:', position);
      await startDelivery({
        deliveryId,
        driverId: user.id,
        companyId,
        startLocationLat: here?.latitude,
        startLocationLng: here?.longitude,
      });
      onStarted(deliveryId);
    } catch (error) {
      // A failure in doubt is told without the caller's sentence, which would claim that the start
      // failed. A refusal adds its reason: 'Could not start' becomes 'Could not start. This
      // delivery is not assigned to you.'
      if (isInDoubt(error)) tellFailure(error, 'Error');
      else showAlert('Error', error instanceof Refusal ? `${failure}. ${error.message}.` : failure);
    }
    // Runs after a failure too, since a refusal means the note differs from what the screen
    // showed.
    void readDeliveriesAgain();
  });
}
