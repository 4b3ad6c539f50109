import { messageOf } from '@/app/backend/failures';
import { useAuth } from '@/app/signin/useAuth';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';
import { startDelivery } from './noteChanges';
import { positionIfAny } from './positionIfAny';
import { readDeliveriesAgain } from './readDeliveriesAgain';

interface StartOptions {
  position?: Parameters<typeof positionIfAny>[1];
  /** Said before the reason when the start fails. */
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
    } catch (error) {
      console.error('Error starting delivery:', error);
      tellFailure(error, 'Error', `${failure}. ${messageOf(error)}`);
      return void readDeliveriesAgain();
    }
    onStarted(deliveryId);
    void readDeliveriesAgain();
  });
}
