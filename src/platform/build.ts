import { nativeApplicationVersion, nativeBuildVersion } from 'expo-application';
import Constants, { ExecutionEnvironment } from 'expo-constants';

/** The native build number, as text; on Android the version code. */
export const buildNumber: string | null = nativeBuildVersion;

/** The version that people see, such as 1.4.0. */
export const appVersion: string | null = nativeApplicationVersion;

/** Inside the general-purpose development client, which has a build number and a push project of its own. */
export const isDevelopmentClient = Constants.executionEnvironment === ExecutionEnvironment.StoreClient;
