/** All that the backend client needs of its sign-in package in order to load. See metro.config.js. */
export class AuthClient {}
