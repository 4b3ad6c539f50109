/**
 * An empty stand-in for the sign-in package that the backend client imports and the app never uses. metro.config.js puts it in
 * that package's place.
 */
export class AuthClient {}
