/** An answer that the identity library hands to its caller as an error with this code. */
export class Refusal extends Error {
  constructor(
    readonly code: string,
    message: string,
  ) {
    super(message);
  }
}

export const notAuthorized = (message = 'Incorrect username or password.') =>
  new Refusal('NotAuthorizedException', message);
