/*
 * Checks which words the employee reads when deleting the account fails. Each case runs the real
 * hook and the real deletion code, with the alert, identity and network replaced, and compares the
 * resulting `error`.
 */
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { showAlert } from '@/ui/asking/alerts';
import { SERVER_AWAY } from '../backend/failures';
import { useAccountDeletion } from './useAccountDeletion';

jest.mock('@/ui/asking/alerts');
jest.mock('../backend/client', () => ({ SUPABASE_URL: 'https://backend.example' }));
// Left empty because each case fails before `signOut` is reached.
jest.mock('../signin/signOut', () => ({}));
const mockGetToken = jest.fn(async () => 'token');
// The wrapping arrow looks up `mockGetToken` only when called, as `jest.mock` is hoisted above the
// constant.
jest.mock('../signin/identity', () => ({ cognitoGetIdToken: () => mockGetToken() }));

/**
 * The alert is mocked, so the helper presses its second button, "Delete account", itself.
 */
async function expectWords(words: string | RegExp) {
  const { result } = renderHook(useAccountDeletion);
  result.current.askToDelete();
  const [, , buttons] = jest.mocked(showAlert).mock.lastCall ?? [];
  act(() => buttons?.[1]?.onPress?.());
  await waitFor(() => expect(result.current.error).toMatch(words));
}

test.each<[string, () => Promise<Response>, string | RegExp]>([
  [
    'a refusal tells its own reason',
    async () => Response.json({ error: 'You are the last administrator' }, { status: 409 }),
    'You are the last administrator',
  ],
  [
    'a refusal without one tells its status',
    async () => new Response('<html>', { status: 500 }),
    'Account deletion failed (HTTP 500).',
  ],
  [
    'without an answer the account may be gone',
    async () => {
      throw new TypeError('Network request failed');
    },
    /^No answer came/,
  ],
])('%s', async (_, answer, words) => {
  jest.spyOn(globalThis, 'fetch').mockImplementation(answer);
  await expectWords(words);
});

test('without a network to renew the sign-in nothing is sent, so nothing can be deleted', async () => {
  mockGetToken.mockRejectedValueOnce(
    Object.assign(new Error(SERVER_AWAY, { cause: new Error('Network error') }), { code: 'NetworkError' }),
  );
  // Expects the plain offline message, not the "No answer came" one: the request was never sent.
  await expectWords(SERVER_AWAY);
});
