/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';

/**
 * Plays the phone's storage: `jest.resetModules` doesn't touch it, so its entries outlast a
 * restart. Jest lets a mock factory use outer variables when their names begin with `mock`.
 */
const mockEntries = new Map<string, string>();
let mockUnreadable = '';
jest.mock('@/platform/secureStore', () => ({
  readSecure: async (name: string) => {
    if (mockUnreadable && name.endsWith(mockUnreadable)) throw new Error('Could not decrypt the value');
    return mockEntries.get(name) ?? null;
  },
  writeSecure: async (name: string, value: string) => {
    // A name with `@`, such as an e-mail address, throws here, so the store has to keep to
    // letters, digits, `_`, `.` and `-`.
    if (!/^[\w.-]+$/.test(name)) throw new Error(`Invalid name ${name}`);
    mockEntries.set(name, value);
  },
  removeSecure: async (name: string) => void mockEntries.delete(name),
  restartWhenChangedElsewhere() {},
}));

const PASSWORD = 'Showroom1!';

/** The app as it starts anew on the same phone. */
function restart(): typeof import('./identity') {
  // Without the reset, `require` would return the loaded module with its sign-in still in memory.
  jest.resetModules();
  return require('./identity');
}

let identity = restart();

/** The kept tokens have run out; the next question must renew them. */
function expireTokens() {
  // The library subtracts the drift, in seconds, from the clock: now − (−7200) is two hours ahead,
  // which is past the tokens' expiry. The restart makes the app read the altered value.
  for (const name of mockEntries.keys()) if (name.endsWith('clockDrift')) mockEntries.set(name, '-7200');
  identity = restart();
}

/** Answers arrive once they are let through. */
function holdAnswers() {
  const { fetch } = globalThis;
  let release = () => {};
  const held = new Promise<void>((resolve) => {
    release = resolve;
  });
  // Requests reach the backend at once and their answers wait. Restoring the spy frees later
  // requests, while those already sent still wait for `release`.
  const asked = jest.spyOn(globalThis, 'fetch').mockImplementation(async (...request) => {
    const answer = await fetch(...request);
    await held;
    return answer;
  });
  return { asked, release };
}

/**
 * The library's storage calls give it nothing to await, so writes to the phone may still run after
 * a sign-in or sign-out has finished. Tests pause here before they restart or look at the entries.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve, 20));
const keptText = () => [...mockEntries.values()].join();

beforeEach(() => {
  mockEntries.clear();
  identity = restart();
});
afterEach(() => jest.restoreAllMocks());

test('a session outlasts a restart, is renewed, and is gone after signing out', async () => {
  await identity.cognitoSignIn('sara@oasis.example', PASSWORD);
  const sara = {
    sub: demoId('identity:sara'),
    email: 'sara@oasis.example',
    name: 'Sara Haddad',
    emailVerified: true,
  };
  await settle();
  identity = restart();
  expect(await identity.cognitoGetCurrentUserFast()).toEqual(sara);
  expect(await identity.cognitoGetCurrentUser()).toEqual(sara);

  expireTokens();
  const asked = jest.spyOn(globalThis, 'fetch');
  // Two callers at once share one running request, hence a single fetch and the same token.
  const tokens = await Promise.all([identity.cognitoGetIdToken(), identity.cognitoGetIdToken()]);
  expect(tokens[0]).toBeTruthy();
  expect(tokens[1]).toBe(tokens[0]);
  expect(asked).toHaveBeenCalledTimes(1);

  identity.cognitoSignOut();
  expect(await identity.cognitoGetSession()).toBeNull();
  await settle();
  // An emptied list is all that remains, with no token in it.
  expect(keptText()).toBe('[]');
  expect(await restart().cognitoGetSession()).toBeNull();
});

test('a renewal that answers after signing out brings nobody back', async () => {
  await identity.cognitoSignIn('sara@oasis.example', PASSWORD);
  await settle();
  expireTokens();
  const { asked, release } = holdAnswers();
  const late = identity.cognitoGetSession();
  // Gives the renewal time to be sent; otherwise the sign-out could come first and there would be
  // no late answer.
  await settle();
  expect(asked).toHaveBeenCalled();
  identity.cognitoSignOut();
  asked.mockRestore();
  await identity.cognitoSignIn('omar@oasis.example', PASSWORD);
  release();
  // The sign-out opened a new sign-in, so `currentSession` finds its own one replaced and answers
  // null.
  expect(await late).toBeNull();
  await settle();
  expect((await restart().cognitoGetCurrentUserFast())?.email).toBe('omar@oasis.example');
});

test('a sign-in that was given up lets nobody in afterwards', async () => {
  jest.useFakeTimers();
  const { asked, release } = holdAnswers();
  // The expectation is attached before the clock moves, so the rejection already has a handler
  // when the limit of 30 seconds strikes.
  const givenUp = expect(identity.cognitoSignIn('sara@oasis.example', PASSWORD)).rejects.toThrow('timed out');
  await jest.advanceTimersByTimeAsync(30_000);
  await givenUp;
  jest.useRealTimers();
  release();
  // The password exchange takes two requests, and the second goes out after the first answer is
  // released. Waiting for both, and then for the library to deal with the tokens, makes the null
  // below mean something.
  while (asked.mock.calls.length < 2) await settle();
  await asked.mock.results[1]?.value;
  await settle();
  expect(await identity.cognitoGetSession()).toBeNull();
});

test('a renewal that gets stuck holds up nobody who asks later', async () => {
  await identity.cognitoSignIn('sara@oasis.example', PASSWORD);
  await settle();
  expireTokens();
  jest.spyOn(globalThis, 'fetch').mockImplementationOnce(() => new Promise(() => {}));
  void identity.cognitoGetSession();
  await settle();
  // Requests are shared for 10 seconds; at 15 the stuck one is passed over and a new one sent.
  // `mockImplementationOnce` leaves that one to the real `fetch`.
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 15_000);
  expect(await identity.cognitoGetIdToken()).toBeTruthy();
});

const refusal = (code: string, status: number) => async () => Response.json({ __type: code }, { status });

test.each([
  ['without network', 'NetworkError', () => Promise.reject(new TypeError('Network request failed'))],
  ["behind a gateway's page", 'NetworkError', async () => new Response('<html></html>', { status: 502 })],
  ['after too many requests', 'TooManyRequestsException', refusal('TooManyRequestsException', 400)],
  ['while the provider has a fault', 'InternalErrorException', refusal('InternalErrorException', 500)],
])('%s the session counts as unknown, not as signed out', async (_, code, answer) => {
  await identity.cognitoSignIn('sara@oasis.example', PASSWORD);
  await settle();
  expireTokens();
  jest.useFakeTimers();
  jest.spyOn(globalThis, 'fetch').mockImplementation(answer);
  // A direct call keeps the provider's own code, whereas the session request turns each of these
  // failures into `NetworkError`.
  await expect(identity.cognitoForgotPassword('sara@oasis.example')).rejects.toMatchObject({ code });
  const question = expect(identity.cognitoGetIdToken()).rejects.toMatchObject({ code: 'NetworkError' });
  await jest.advanceTimersByTimeAsync(20_000);
  await question;
  jest.useRealTimers();
  jest.restoreAllMocks();
  // The kept tokens were not removed, so the same sign-in can be renewed once answers come again.
  expect(await identity.cognitoGetIdToken()).toBeTruthy();
});

test.each(['idToken', 'refreshToken'])(
  'where the phone fails to read "%s" at one start, the next one finds the session',
  async (name) => {
    await identity.cognitoSignIn('sara@oasis.example', PASSWORD);
    await settle();
    // Has to be set before the restart inside `expireTokens`, since the run that begins there is
    // the one whose reading must fail.
    mockUnreadable = name;
    expireTokens();
    expect(await identity.cognitoGetSession()).toBeNull();
    await settle();
    mockUnreadable = '';
    expect(await restart().cognitoGetIdToken()).toBeTruthy();
  },
);

test('a refused renewal ends the sign-in, and tells so once', async () => {
  await identity.cognitoSignIn('sara@oasis.example', PASSWORD);
  await settle();
  expireTokens();
  await sql('delete from identity.refresh_tokens');
  const told = jest.fn();
  // Each restart brings a new `signInOver`, so a subscription made before `expireTokens` would
  // listen to the old one.
  identity.signInOver.subscribe(told);
  expect(await Promise.all([identity.cognitoGetSession(), identity.cognitoGetIdToken()])).toEqual([
    null,
    null,
  ]);
  expect(told).toHaveBeenCalledTimes(1);
  await settle();
  expect(keptText()).toBe('[]');
});

test('a renewal refused for any reason leads back to the sign-in', async () => {
  await identity.cognitoSignIn('sara@oasis.example', PASSWORD);
  await settle();
  expireTokens();
  jest.useFakeTimers();
  jest.spyOn(globalThis, 'fetch').mockImplementation(refusal('ResourceNotFoundException', 400));
  // The catch tells a thrown failure from the null that a refusal must give.
  // `ResourceNotFoundException` begins with none of the words that `REFUSAL` exempts, so it counts
  // as a refusal.
  const answer = identity.cognitoGetSession().catch(() => 'unknown');
  await jest.advanceTimersByTimeAsync(20_000);
  jest.useRealTimers();
  expect(await answer).toBeNull();
  await settle();
  expect(keptText()).toBe('[]');
});

test('the next user of the phone leaves nothing of a kept session', async () => {
  await identity.cognitoSignIn('sara@oasis.example', PASSWORD);
  await expect(identity.cognitoSignIn('omar@oasis.example', 'wrong')).rejects.toMatchObject({
    code: 'NotAuthorizedException',
  });
  // A failed attempt leaves Sara's session in place; it is removed once somebody else's sign-in
  // succeeds.
  expect((await identity.cognitoGetCurrentUserFast())?.email).toBe('sara@oasis.example');
  await identity.cognitoSignIn('omar@oasis.example', PASSWORD);
  await settle();
  expect([...mockEntries.keys()].some((name) => name.includes(demoId('identity:sara')))).toBe(false);
  expect((await restart().cognitoGetCurrentUserFast())?.email).toBe('omar@oasis.example');
});

test('a first password must be replaced with a code before it lets anybody in', async () => {
  const email = 'new@oasis.example';
  const signIn = (password: string) => identity.cognitoSignIn(email, password);
  await expect(signIn(PASSWORD)).rejects.toMatchObject({ code: 'NewPasswordRequired' });
  expect(await identity.cognitoGetSession()).toBeNull();

  await identity.cognitoForgotPassword(email);
  // The backend keeps a hash of the user's id and the code, so the test can't read a code back and
  // stores the hash for 123456 instead.
  await sql(
    `update identity.users set reset_code = encode(sha256(convert_to(id || ':123456', 'UTF8')), 'hex') where email = $1`,
    [email],
  );
  const confirm = (code: string, password: string) =>
    identity.cognitoConfirmNewPassword(email, code, password);
  await expect(confirm('654321', 'Walnut42!')).rejects.toMatchObject({ code: 'CodeMismatchException' });
  // The code has to survive both refusals: 123456 is used once more after a wrong code and a weak
  // password.
  await expect(confirm('123456', 'walnut')).rejects.toMatchObject({ code: 'InvalidPasswordException' });
  await confirm('123456', 'Walnut42!');
  await signIn('Walnut42!');
  await expect(signIn(PASSWORD)).rejects.toMatchObject({ code: 'NotAuthorizedException' });
  await expect(identity.cognitoForgotPassword('nobody@oasis.example')).rejects.toMatchObject({
    code: 'UserNotFoundException',
  });
});
