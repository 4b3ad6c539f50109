/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"customExportConditions": ["require", "react-native"]}
 */
import { insert, sql } from '@backend/testing/rows';
import { act, renderHook } from '@testing-library/react-native';
import { getCurrentPositionAsync } from 'expo-location';
import { AppState } from 'react-native';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { formatPattern } from '@/ui/time/datePattern';
import { inDubai, openTestCompany, SHOWROOM } from '../testRows';
import { fetchWorkerProfile } from './punchReads';
import { usePosition, type Whereabouts } from './usePosition';
import { usePunch } from './usePunch';
import type { PunchDay } from './usePunchDay';

// Both functions are bare mocks, so no dialog opens. The first test gives `confirm` its answer and
// reads what `showAlert` was told.
jest.mock('@/ui/asking/alerts', () => ({ confirm: jest.fn(), showAlert: jest.fn() }));
jest.mock('@/app/backend/files/uploads', () => ({
  S3_FOLDERS: {},
  uploadImageToS3: async () => ({ success: true, url: 'https://files.example/selfie.jpg' }),
}));
/**
 * The "mock" prefix is needed: Jest lifts `jest.mock` above the other statements and lets its
 * factory refer to outer variables only when they are named so. `take` reads the photo when it is
 * called, after this line has run.
 */
const mockPhoto = { id: '00000000-0000-4000-8000-000000000001', selfie: 'selfie.jpg' };
jest.mock('./useSelfie', () => ({ useSelfie: () => ({ take: async () => mockPhoto, drop() {} }) }));

/**
 * The clock of the first test. The mocked `nowIso` reads it at every call, so assigning it moves
 * the time.
 */
let mockNow = '';
jest.mock('@/app/backend/nowIso', () => ({ nowIso: () => mockNow }));

test('a punch whose question is answered the next morning ends the day on which it was pressed', async () => {
  const at = await openTestCompany();
  const pressed = inDubai('2025-03-10 18:00');
  await insert('wos_attendance_events', [
    { ...at.hers, event_type: 'in', event_time: inDubai('2025-03-10 09:00') },
  ]);
  // Holds just what the punch reads. `fence` is left out, so the punch has to look the geofence up
  // itself.
  const punchDay = {
    companyId: at.company,
    worker: await fetchWorkerProfile(at.company, at.sara, null),
    profile: { status: 'ready' },
    workDay: { change() {} },
  } as unknown as PunchDay;
  // About 1.1 km north of the showroom, as a degree of latitude is some 111 km. With an accuracy
  // of 10 metres this is clearly outside the fence, which brings up the question.
  const farAway = { ...SHOWROOM, latitude: SHOWROOM.latitude + 0.01, accuracy: 10 };
  const whereabouts = {
    fixForPunch: async () => ({ fix: farAway, isCurrent: true }),
  } as unknown as Whereabouts;
  const { result } = renderHook(() => usePunch(punchDay, whereabouts));

  mockNow = pressed;
  // Answering takes the clock to 08:00 on the next day. A punch that read its time after the
  // question would be stored under 11 March.
  jest.mocked(confirm).mockImplementation(async () => {
    mockNow = inDubai('2025-03-11 08:00');
    return true;
  });
  await act(() => result.current.submitPunch('OUT'));
  const told = `You've punched OUT at ${formatPattern(pressed, 'HH:mm')}`;
  expect(showAlert).toHaveBeenCalledWith('Success!', expect.stringContaining(told));
  // A punch outside the geofence counts once a supervisor has let it pass.
  await sql('update wos_attendance_events set geofence_enforced = false where worker_id = $1', [at.worker]);
  // From 09:00 to 18:00 on 10 March makes 9 hours.
  expect(await sql('select total_hours from wos_attendance_daily where worker_id = $1', [at.worker])).toEqual(
    [{ total_hours: 9 }],
  );
});

test('who pockets the phone before the selfie is stored punches with the position on the screen', async () => {
  // Android runs no timers then.
  jest.useFakeTimers();
  const { result } = renderHook(usePosition);
  await act(async () => {});
  AppState.currentState = 'background';
  // This position never arrives, and the fake timers never fire by themselves, so the punch can
  // settle only by falling back on the position already held.
  jest.mocked(getCurrentPositionAsync).mockReturnValueOnce(new Promise(() => {}));
  const chosen = jest.fn();
  // The promise is not awaited, since a punch that hung would then stall the test instead of
  // failing the expectation below.
  await act(async () => void result.current.fixForPunch().then(chosen));
  expect(chosen).toHaveBeenCalledWith({ fix: result.current.position, isCurrent: true });
});
