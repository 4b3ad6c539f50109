import type { Settings } from '@/app/settings';

/** The local counterpart of the hosted project's publishable key. It opens nothing outside this backend. */
export const PUBLISHABLE_KEY = 'local-publishable-key';
export const USER_POOL_ID = 'local_VorkaDemo';
export const APP_CLIENT_ID = 'vorkamobilelocaldevelopment';

/** The app's settings for a local backend that listens at this address. */
export function localSettings(url: string): Settings {
  return {
    supabaseUrl: url,
    supabaseAnonKey: PUBLISHABLE_KEY,
    realtimeHost: new URL(url).host,
    cognitoUserPoolId: USER_POOL_ID,
    cognitoClientId: APP_CLIENT_ID,
    cognitoEndpoint: `${url}/identity`,
    assistantUrl: `${url}/assistant`,
    versionPolicyUrl: `${url}/version-policy.json`,
    androidPackageUrl: `${url}/download/vorka.apk`,
    appStoreUrl: `${url}/download/ios`,
    googleMapsApiKey: 'local-maps-key',
    placesUrl: `${url}/places`,
    pushProjectId: 'local',
    privacyUrl: `${url}/legal/privacy`,
    termsUrl: `${url}/legal/terms`,
    dataDeletionUrl: `${url}/legal/data-deletion`,
    supportEmail: 'support@vorka.example',
    privacyEmail: 'privacy@vorka.example',
  };
}
