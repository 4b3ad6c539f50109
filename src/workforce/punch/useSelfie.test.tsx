/*
 * Checks when a selfie is used again: for the same type of punch, up to and including five minutes
 * after it was taken.
 */
import { act, renderHook } from '@testing-library/react-native';
import type { PunchType } from './shiftRules';
import { useSelfie } from './useSelfie';

jest.mock('@/platform/camera/cameraPermission', () => ({ cameraPermission: async () => 'granted' }));

// 5 minutes are 300,000 ms, exactly the limit, and still count; 5.1 are 306,000 and do not.
test.each<[string, PunchType, number, string]>([
  ['the same punch within five minutes', 'IN', 5, 'earlier.jpg'],
  ['the same punch later', 'IN', 5.1, 'new.jpg'],
  ['another punch', 'OUT', 0, 'new.jpg'],
])('which selfie serves for %s', async (_, type, minutes, expected) => {
  const clock = jest.spyOn(Date, 'now').mockReturnValue(0);
  const { result } = renderHook(useSelfie);
  async function take(id: PunchType, seen: string) {
    let taking: ReturnType<typeof result.current.take> | undefined;
    // `take` waits for the camera, so it is started here and awaited only after `onDone`. When the
    // earlier selfie serves, no camera opens and the `?.` below skips the call.
    await act(async () => {
      taking = result.current.take(id);
    });
    await act(async () => result.current.camera?.onDone(seen));
    return taking;
  }
  await take('IN', 'earlier.jpg');
  clock.mockReturnValue(minutes * 60_000);
  expect(await take(type, 'new.jpg')).toMatchObject({ selfie: expected });
});
