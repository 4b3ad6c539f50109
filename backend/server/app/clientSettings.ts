/*
 * Derives from one backend address the settings that point the app at that backend. Each service's
 * path comes from the constant its own module exports, so a route and the setting that leads to it
 * change together. Nothing is stored or requested here; the result depends on the address and on
 * imported constants.
 */
import type { Settings } from '@/app/settings';
import { ANSWERS_PREFIX } from '../assistant/answers/answerGateway';
import { ASSISTANT_PREFIX } from '../assistant/assistantService';
import { SPEECH_PREFIX } from '../assistant/speech';
import { CLIENT_ID, IDENTITY_PREFIX, USER_POOL_ID } from '../identity/pool';
import { GEOCODER_PREFIX } from '../maps/geocoder';
import { TILES_PREFIX } from '../maps/mapTiles';
import { PLACES_KEY, PLACES_PREFIX } from '../maps/places';
import { ROUTES_PREFIX } from '../maps/routeService';
import { QR_PREFIX } from '../pictures/qrImages';
import { PUSH_PREFIX } from '../push/pushService';
import { LEGAL_PREFIX } from './legalPages';
import { publishableKey } from './publishableKey';
import { VERSION_POLICY_PATH } from './versionPolicy';

/** The settings with which the app talks to a backend at this address. */
export function clientSettings(url: string): Partial<Settings> {
  return {
    supabaseUrl: url,
    supabaseAnonKey: publishableKey,
    realtimeHost: new URL(url).host,
    cognitoUserPoolId: USER_POOL_ID,
    cognitoClientId: CLIENT_ID,
    cognitoEndpoint: `${url}${IDENTITY_PREFIX}`,
    assistantUrl: `${url}${ASSISTANT_PREFIX}`,
    copilotGatewayUrl: `${url}${ANSWERS_PREFIX}`,
    speechUrl: `${url}${SPEECH_PREFIX}`,
    googleMapsApiKey: PLACES_KEY,
    placesUrl: `${url}${PLACES_PREFIX}`,
    mapTilesUrl: `${url}${TILES_PREFIX}/{z}/{x}/{y}.svg`,
    routeServiceUrl: `${url}${ROUTES_PREFIX}`,
    browserGeocoderUrl: `${url}${GEOCODER_PREFIX}`,
    qrImageUrl: `${url}${QR_PREFIX}`,
    pushProjectId: 'local',
    browserPushUrl: `${url}${PUSH_PREFIX}`,
    versionPolicyUrl: `${url}${VERSION_POLICY_PATH}`,
    androidPackageUrl: `${url}/mobile/android/vorka-android-latest.apk`,
    privacyUrl: `${url}${LEGAL_PREFIX}/privacy`,
    termsUrl: `${url}${LEGAL_PREFIX}/terms`,
    dataDeletionUrl: `${url}${LEGAL_PREFIX}/data-deletion`,
    supportEmail: 'support@vorka.example',
    privacyEmail: 'privacy@vorka.example',
  };
}
