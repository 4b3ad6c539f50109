import Constants from 'expo-constants';
import type * as Native from './build';

const build = Constants.expoConfig?.extra?.build;

/** A page has no build of its own: it goes by that of the Android app made from the same source. */
export const buildNumber: typeof Native.buildNumber = build === undefined ? null : String(build);
export const appVersion: typeof Native.appVersion = Constants.expoConfig?.version ?? null;
export const isDevelopmentClient: typeof Native.isDevelopmentClient = false;
