import type * as Native from './loadMapLibrary';

/** A file of its own in the web build, so that only those who see a map fetch it. */
export const loadMapLibrary: typeof Native.loadMapLibrary = async () =>
  (await import('./mapLibrary')).mapLibrary;
