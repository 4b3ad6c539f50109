/*
 * Answers the identity library's calls: it takes the operation from the last part of the
 * `x-amz-target` header, runs it on the parsed JSON body and returns the result as JSON. A
 * `Refusal` thrown on the way becomes an answer with status 400 that carries its code, while other
 * errors go on to the caller. The tables are made before the operation runs, so the operations can
 * query them at once.
 */
import type { Service, Services } from '../service';
import { confirmForgotPassword, forgotPassword } from './passwordReset';
import { CLIENT_ID, IDENTITY_PREFIX } from './pool';
import { notAuthorized, Refusal } from './refusal';
import { initiateAuth, respondToAuthChallenge } from './signIn';
import { readToken } from './tokens';
import { createTables, findUser } from './users';

/** What the identity library asks for, by the name of the operation. */
const operations: Record<string, (services: Services, input: Record<string, never>) => Promise<object>> = {
  InitiateAuth: ({ db }, input) => initiateAuth(db, input),
  RespondToAuthChallenge: ({ db }, input) => respondToAuthChallenge(db, input),
  ForgotPassword: forgotPassword,
  ConfirmForgotPassword: confirmForgotPassword,
  GetUser: getUser,
};

/** A user pool that the identity library signs in to. */
export const identityService: Service = {
  prefix: IDENTITY_PREFIX,
  async handle(request, services) {
    const name = request.headers.get('x-amz-target')?.split('.').pop() ?? '';
    // `Object.hasOwn` keeps inherited names such as `toString` from passing as operations.
    const operation = Object.hasOwn(operations, name) ? operations[name] : undefined;
    try {
      if (!operation) throw new Refusal('UnknownOperationException', `No operation ${name}`);
      // A body that can't be parsed counts as one without fields, so it ends in a refusal instead
      // of a parse error.
      const input = await request.json().catch(() => ({}));
      // GetUser is exempt because its access token alone says who asks.
      if (name !== 'GetUser' && input.ClientId !== CLIENT_ID)
        throw new Refusal('ResourceNotFoundException', `User pool client ${input.ClientId} does not exist.`);
      await createTables(services.db);
      return Response.json(await operation(services, input));
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      return Response.json({ __type: error.code, message: error.message }, { status: 400 });
    }
  },
};

async function getUser({ db }: Services, { AccessToken = '' }: { AccessToken?: string }) {
  const claims = await readToken(db, AccessToken, 'access');
  if (!claims) throw notAuthorized('Invalid Access Token');
  const user = await findUser(db, claims.sub);
  // Values go out as text, hence `String` around the flag. A user without a name gets no `name`
  // entry, as nulls are filtered out below.
  const attributes = {
    sub: user.id,
    email: user.email,
    email_verified: String(user.email_verified),
    name: user.name,
  };
  return {
    Username: user.id,
    UserAttributes: Object.entries(attributes)
      .filter(([, value]) => value !== null)
      .map(([Name, Value]) => ({ Name, Value })),
  };
}
