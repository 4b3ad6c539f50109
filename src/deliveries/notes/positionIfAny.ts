import { withTimeout } from '@/app/backend/requests';
import { askForLocation, currentPosition, unlessLeft } from '@/platform/location/location';
import { type Accuracy, type Coordinate, POSITION_LIMIT } from '@/platform/location/position';

/** The phone's position, or nothing when it can't be found soon. Never fails, since a delivery goes on without it. */
export async function positionIfAny(
  logAs: string,
  { accuracy = 'balanced' as Accuracy, mayAsk = true } = {},
): Promise<Coordinate | undefined> {
  const find = async () =>
    mayAsk && (await askForLocation()) !== 'granted' ? undefined : unlessLeft(currentPosition(accuracy));
  try {
    return await withTimeout(find(), POSITION_LIMIT, 'position');
  } catch (error) {
    console.log(logAs, error);
  }
}
