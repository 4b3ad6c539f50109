import { nativeApplicationVersion, nativeBuildVersion } from 'expo-application';
import Constants, { ExecutionEnvironment } from 'expo-constants';

/** The native build number, as text; on Android the version code. */
export const buildNumber: string | null = nativeBuildVersion;

/** The version that people see, such as 1.4.0. */
export const appVersion: string | null = nativeApplicationVersion;

/** The phone's own map ends the whole app without a key in the native build, where no error boundary can catch it. */
export const hasMapKey: boolean = Constants.expoConfig?.extra?.hasMapKey === true;

/** Inside the general-purpose development client, which has a build number and a push project of its own. */
export const isDevelopmentClient = Constants.executionEnvironment === ExecutionEnvironment.StoreClient;
