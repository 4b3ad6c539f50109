import { act, renderHook } from '@testing-library/react-native';
import { useSelfie } from './useSelfie';

jest.mock('@/platform/camera/cameraPermission', () => ({ cameraPermission: async () => 'granted' }));

test.each([
  ['the same punch within five minutes', 'first', 5, 'earlier.jpg'],
  ['the same punch later', 'first', 5.1, 'new.jpg'],
  ['another punch', 'second', 0, 'new.jpg'],
])('which selfie serves for %s', async (_, punchId, minutes, expected) => {
  const clock = jest.spyOn(Date, 'now').mockReturnValue(0);
  const { result } = renderHook(useSelfie);
  async function take(id: string, seen: string) {
    let taking: Promise<string | null> | undefined;
    await act(async () => {
      taking = result.current.take(id);
    });
    await act(async () => result.current.camera?.onDone(seen));
    return taking;
  }
  await take('first', 'earlier.jpg');
  clock.mockReturnValue(minutes * 60_000);
  expect(await take(punchId, 'new.jpg')).toBe(expected);
});
