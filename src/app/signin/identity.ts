import {
  AuthenticationDetails,
  CognitoUser,
  CognitoUserPool,
  type CognitoUserSession,
  type ICognitoStorage,
} from 'amazon-cognito-identity-js';
import { SERVER_AWAY } from '../backend/failures';
import { listenerSet } from '../backend/listeners';
import { withTimeout } from '../backend/requests';
import { setting } from '../settings';
import { createIdentityStore } from './identityStore';

/** Who signed in, as the identity provider says. */
export interface IdentityUser {
  sub: string;
  email: string;
  name: string;
  emailVerified: boolean;
}

const UserPoolId = setting('cognitoUserPoolId');
const ClientId = setting('cognitoClientId');

export const isCognitoConfigured = () => Boolean(UserPoolId && ClientId);

if (isCognitoConfigured()) console.log('✅ Cognito configured');
else console.warn('⚠️ Missing Cognito configuration. Auth will not work.');

const store = createIdentityStore(`CognitoIdentityServiceProvider.${ClientId}`);

/** The identity library's objects for one sign-in. They are created when first needed, since that loads the library. */
interface SignIn {
  pool: CognitoUserPool;
  storage: ICognitoStorage;
  request?: SessionRequest;
}

/** A running request for the session. Several callers at once share it, so that an expired token is renewed once. */
interface SessionRequest {
  answer: Promise<Current | null>;
  sharedUntil: number;
}

interface Current {
  user: CognitoUser;
  session: CognitoUserSession;
}

/** Phones have no time limit of their own for a request, and a blocked network never answers. */
const SIGN_IN_LIMIT = 30_000;
/** How long callers share a running request. After that the next caller sends a new one, in case the first is stuck. */
const SHARED_FOR = 10_000;

let currentSignIn: SignIn | undefined;

/** Begins a new sign-in. Late answers for the one before are ignored from now on. */
function openSignIn(): SignIn {
  const storage = store.openView();
  const endpoint = setting('cognitoEndpoint') || undefined;
  currentSignIn = {
    storage,
    pool: new CognitoUserPool({ UserPoolId, ClientId, endpoint, Storage: storage }),
  };
  return currentSignIn;
}

const userOf = (email: string, { pool, storage } = currentSignIn ?? openSignIn()) =>
  new CognitoUser({ Username: email, Pool: pool, Storage: storage });

function requireConfiguration() {
  if (!isCognitoConfigured())
    throw new Error(
      'Cognito is not configured. Set EXPO_PUBLIC_COGNITO_USER_POOL_ID and EXPO_PUBLIC_COGNITO_CLIENT_ID.',
    );
}

const noAnswer = (cause: Error) => Object.assign(new Error(SERVER_AWAY, { cause }), { code: 'NetworkError' });

/** The library fails with a TypeError when a gateway answers with a web page in place of the provider: that is no answer. */
const failureOf = (error: Error) => (error.name === 'TypeError' ? noAnswer(error) : error);

/** How the provider refuses to renew a sign-in. After any other failure, such as "too many requests", the user can try again. */
const REFUSAL = /^(?!Forbidden|Internal|Limit|ServiceUnavailable|Throttling|TooMany|Unexpected).*Exception$/;

/** Tells that the sign-in has run out or was refused, whoever has asked for the session. */
export const signInOver = listenerSet();

/** Brings back the session that an earlier run of the app has kept. */
export const hydrateCognitoStorage = () => store.load();

/** Signs in with the library's password protocol; the password itself never leaves the phone. */
export async function cognitoSignIn(email: string, password: string): Promise<CognitoUserSession> {
  requireConfiguration();
  await hydrateCognitoStorage();
  const own = openSignIn();
  const earlier = own.pool.getCurrentUser();
  const user = userOf(email, own);
  const authenticated = new Promise<CognitoUserSession>((resolve, reject) =>
    user.authenticateUser(new AuthenticationDetails({ Username: email, Password: password }), {
      onSuccess: resolve,
      onFailure: (error) => reject(failureOf(error)),
      newPasswordRequired: () => reject(newPasswordRequired()),
    }),
  );
  const session = await withTimeout(authenticated, SIGN_IN_LIMIT, 'sign-in').catch((error) => {
    // If an answer arrives after this failure was shown, it must not sign the user in.
    if (own === currentSignIn) openSignIn();
    throw error;
  });
  if (earlier && earlier.getUsername() !== user.getUsername()) {
    // That also removes the library's entry for the current user, which the next line writes again.
    earlier.signOut();
    user.setSignInUserSession(session);
  }
  return session;
}

const newPasswordRequired = () =>
  Object.assign(new Error('You need to set a new password. Use "Forgot Password" below.'), {
    code: 'NewPasswordRequired',
  });

/** The session of the signed-in user, renewed if it has expired. Null when nobody is signed in; throws without a network. */
export async function cognitoGetSession(): Promise<CognitoUserSession | null> {
  return (await currentSession())?.session ?? null;
}

async function currentSession(): Promise<Current | null> {
  await hydrateCognitoStorage();
  requireConfiguration();
  if (store.isEmpty()) return null;
  const signIn = currentSignIn ?? openSignIn();
  const answer = await sharedRequest(signIn).answer;
  return signIn === currentSignIn ? answer : null;
}

function sharedRequest(signIn: SignIn): SessionRequest {
  const now = Date.now();
  if (signIn.request && now < signIn.request.sharedUntil) return signIn.request;
  const request: SessionRequest = {
    sharedUntil: now + SHARED_FOR,
    answer: askForSession(signIn).finally(() => {
      if (signIn.request === request) signIn.request = undefined;
    }),
  };
  signIn.request = request;
  return request;
}

async function askForSession(signIn: SignIn): Promise<Current | null> {
  const user = signIn.pool.getCurrentUser();
  if (!user) return null;
  const session = await new Promise<CognitoUserSession | null>((resolve, reject) =>
    user.getSession((error: (Error & { code?: string }) | null, answer: CognitoUserSession | null) => {
      const isRefused = REFUSAL.test(error?.code ?? '');
      // An error of the library's own, without a code, tells that tokens are missing. The phone may only have failed to read them, so the
      // others stay for the next start.
      const isMissing = error?.name === 'Error' && !error.code;
      if (error && !isRefused && !isMissing) return reject(noAnswer(error));
      if (isRefused && signIn === currentSignIn) {
        cognitoSignOut();
        signInOver.tell();
      }
      resolve(answer);
    }),
  );
  return session?.isValid() ? { user, session } : null;
}

/** The token with which requests prove who the employee is. */
export async function cognitoGetIdToken(): Promise<string | null> {
  return (await cognitoGetSession())?.getIdToken().getJwtToken() ?? null;
}

/** The signed-in identity as the stored token has it. Needs no request unless the token has expired. */
export async function cognitoGetCurrentUserFast(): Promise<IdentityUser | null> {
  const claims = (await cognitoGetSession())?.getIdToken().decodePayload();
  return claims ? identityOf(claims, claims.email_verified === true) : null;
}

/** No screen uses it yet. The signed-in identity, read anew from the provider. Null when it can't be read. */
export async function cognitoGetCurrentUser(): Promise<IdentityUser | null> {
  const current = await currentSession().catch(() => null);
  if (!current) return null;
  return new Promise((resolve) =>
    current.user.getUserAttributes((error, attributes) => {
      if (error || !attributes) return resolve(null);
      const values = Object.fromEntries(attributes.map(({ Name, Value }) => [Name, Value]));
      resolve(identityOf(values, values.email_verified === 'true'));
    }),
  );
}

const identityOf = (values: Record<string, string>, emailVerified: boolean): IdentityUser => ({
  sub: values.sub ?? '',
  email: values.email ?? '',
  name: values.name ?? '',
  emailVerified,
});

/** Takes the session off this phone. */
export function cognitoSignOut() {
  if (store.isEmpty()) return;
  (currentSignIn ?? openSignIn()).pool.getCurrentUser()?.signOut();
  openSignIn();
}

export async function cognitoForgotPassword(email: string): Promise<void> {
  requireConfiguration();
  await new Promise((onSuccess, reject) =>
    userOf(email).forgotPassword({ onSuccess, onFailure: (error) => reject(failureOf(error)) }),
  );
}

export async function cognitoConfirmNewPassword(
  email: string,
  code: string,
  password: string,
): Promise<void> {
  requireConfiguration();
  await new Promise((onSuccess, reject) =>
    userOf(email).confirmPassword(code, password, {
      onSuccess,
      onFailure: (error) => reject(failureOf(error)),
    }),
  );
}
