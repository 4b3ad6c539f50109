/**
 * An empty stand-in for the backend client's sign-in package, which the app doesn't use. metro.config.js puts it in that
 * package's place, which keeps the app small.
 */
export class AuthClient {}
