/*
 * Tests the runner screen as a whole, from the start button to the feedback. The assistant's
 * calls, the camera and the alerts are mocks, while the runner hook, the step rules and the
 * offline store are the real ones. Each test sets what the service answers, presses buttons by
 * their text and waits for words on the screen. The query cache and the offline steps outlive a
 * test, so both are emptied before each.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { advanceSOP, getSOPByKey, startSOP, submitSOPFeedback } from '@/app/assistant/assistant';
import { CopilotHttpError } from '@/app/assistant/assistantRequest';
import { queryClient } from '@/app/backend/queryCache';
import { takePhoto } from '@/platform/files/pickers';
import { showAlert } from '@/ui/asking/alerts';
import { offlineSteps } from '../procedures/offlineStore';
import { emptyOffline } from '../procedures/stepQueue';
import { SOPRunnerScreen } from './SOPRunnerScreen';

jest.mock('@expo/vector-icons/Ionicons', () => 'Icon');
jest.mock('@/app/assistant/assistant');
jest.mock('@/platform/files/pickers');
jest.mock('@/ui/asking/alerts');
jest.mock('@/app/backend/client', () => ({
  getCurrentCompanyId: () => 'oasis',
  getCurrentUserId: () => 'tariq',
}));
jest.mock('@/app/store', () => ({ useAppSelector: () => 'tariq' }));
jest.mock('@/app/signin/useAuth', () => ({ useAuth: () => ({ companyId: 'oasis' }) }));
// The rest of the library stays real; these two hooks are replaced because the screen is rendered
// without a navigator.
jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  useNavigation: () => ({}),
  useRoute: () => ({ params: { sopKey: 'round', subjectType: 'place', subjectId: 'cellar' } }),
}));

/**
 * Evidence of "photo" brings up the camera button, and no text is needed, so "Mark done" can be
 * pressed at once.
 */
const steps = [{ key: 'wall', title: 'Wall', kind: 'check', evidence: 'photo' }];
const execution = { id: 'run', status: 'in_progress', steps_snapshot: steps, step_states: {} };
/**
 * Stands for a request that got no answer, unlike a CopilotHttpError, which is an answer that
 * refuses.
 */
const OFFLINE = new TypeError('Network request failed');

const sees = (text: string | RegExp) => screen.findByText(text);
/** Its button takes no press while it is disabled. */
async function press(text: string) {
  const shown = await sees(text);
  // A press on a disabled button is dropped without an error, and the test would then fail later,
  // far from the cause. The matcher looks at the ancestors too, so the text can be asked about its
  // button.
  await waitFor(() => expect(shown).toBeEnabled());
  fireEvent.press(shown);
}

// With a finite time each unused query leaves a timer behind, which can keep Jest from exiting.
queryClient.setDefaultOptions({ queries: { gcTime: Infinity } });
beforeEach(async () => {
  // Forgets the calls but keeps the implementations. The defaults below are therefore set each
  // time; otherwise the rejected load of the first test would reach the later ones.
  jest.clearAllMocks();
  queryClient.clear();
  await offlineSteps.change(emptyOffline);
  jest.mocked(getSOPByKey).mockResolvedValue({ title: 'Round', steps } as never);
  jest.mocked(startSOP).mockResolvedValue({ ok: true, execution });
});

test('a failed load is not told as a missing guide', async () => {
  jest.mocked(getSOPByKey).mockRejectedValue(new Error('getSOPByKey: down'));
  render(<SOPRunnerScreen />);
  await sees("Couldn't load the guide");
  expect(screen.queryByText(/No published guide/)).toBeNull();
});

test('a start without an answer may have begun the run, and a refused one says why', async () => {
  const refusal = new CopilotHttpError(409, 'not_assignee');
  // The two single answers are used up in order, so the third press gets the successful start from
  // beforeEach.
  jest.mocked(startSOP).mockRejectedValueOnce(OFFLINE).mockRejectedValueOnce(refusal);
  render(<SOPRunnerScreen />);
  await press('Start guided execution');
  await sees(/No answer came/);
  await press('Start guided execution');
  await sees('This checklist is assigned to someone else.');
  await press('Start guided execution');
  await sees('Mark done');
});

test('a role that may not run the procedure can read it', async () => {
  // Only the start is refused; the guide itself loads, which is why its steps can be listed.
  jest.mocked(startSOP).mockRejectedValue(new CopilotHttpError(403, 'skill_denied'));
  render(<SOPRunnerScreen />);
  await press('Start guided execution');
  await sees('1. Wall');
  expect(screen.queryByText('Start guided execution')).toBeNull();
});

test('the second tap of two leaves the next step alone, whose button stands where the last one was', async () => {
  const run = { ...execution, steps_snapshot: [...steps, { key: 'lock', title: 'Lock', required: true }] };
  jest.mocked(startSOP).mockResolvedValue({ ok: true, execution: run });
  const step_states = { wall: { status: 'done' as const } };
  jest.mocked(advanceSOP).mockResolvedValue({ ok: true, execution: { ...run, step_states } });
  render(<SOPRunnerScreen />);
  await press('Start guided execution');
  await press('Mark done');
  await sees('Step 2 of 2');
  // Pressed directly, since the helper would wait until the button is enabled and miss the moment
  // in question. The count is checked after the button is enabled again, and must still be 1.
  fireEvent.press(await sees('Mark done'));
  await waitFor(() => expect(screen.getByText('Mark done')).toBeEnabled());
  expect(advanceSOP).toHaveBeenCalledTimes(1);
});

test.each([
  ['not_in_progress', 1],
  ['unknown_step', 2],
])('a waiting step that is refused as %s opens again, after %d start(s)', async (error, starts) => {
  // The first send gets no answer, so the step waits on the device. Pressing the banner sends it
  // again, and this time it is refused.
  jest.mocked(advanceSOP).mockRejectedValueOnce(OFFLINE).mockResolvedValue({ ok: false, error });
  render(<SOPRunnerScreen />);
  await press('Start guided execution');
  await press('Mark done');
  await press('1 step(s) saved on device — will sync');
  await sees(`Sync issue: ${error} — showing server state`);
  await sees('Mark done');
  // The first press on the start button counts as one. After "unknown_step" the run is started
  // once more, which makes two; after "not_in_progress" it is not.
  expect(startSOP).toHaveBeenCalledTimes(starts);
});

test('a refused camera says so, and feedback without an answer is neither thanked for nor called lost', async () => {
  jest.mocked(takePhoto).mockResolvedValue({ permission: 'refused', address: null });
  jest.mocked(advanceSOP).mockResolvedValue({ ok: true, execution: { ...execution, status: 'completed' } });
  // The first "Yes" gets no answer and the second is accepted, so the question must still be there
  // to press again.
  jest.mocked(submitSOPFeedback).mockRejectedValueOnce(OFFLINE).mockResolvedValue({});
  render(<SOPRunnerScreen />);
  await press('Start guided execution');
  await press('Take photo');
  await press('Mark done');
  await press('Yes');
  await sees(/No answer came/);
  expect(showAlert).toHaveBeenCalledWith('Camera not allowed', expect.any(String));
  await press('Yes');
  await sees(/^Thanks/);
});
