/**
 * The build's settings. A page that serves the web build can bring its own as `vorkaSettings`; otherwise they come from the
 * environment of the build, which the bundler writes into the code. The defaults are those of the local backend.
 */
const built = {
  supabaseUrl: process.env.EXPO_PUBLIC_SUPABASE_URL,
  supabaseAnonKey: process.env.EXPO_PUBLIC_SUPABASE_ANON_KEY,
  realtimeHost: process.env.EXPO_PUBLIC_REALTIME_HOST,
  cognitoUserPoolId: process.env.EXPO_PUBLIC_COGNITO_USER_POOL_ID,
  cognitoClientId: process.env.EXPO_PUBLIC_COGNITO_CLIENT_ID,
  /** Where the identity provider answers; empty for the provider's own address. */
  cognitoEndpoint: process.env.EXPO_PUBLIC_COGNITO_ENDPOINT,
  assistantUrl: process.env.EXPO_PUBLIC_ASSISTANT_URL,
  /** Where the assistant's answers are streamed from. */
  copilotGatewayUrl: process.env.EXPO_PUBLIC_COPILOT_GATEWAY_URL,
  /** Where speech is turned into text. */
  speechUrl: process.env.EXPO_PUBLIC_SPEECH_URL,
  versionPolicyUrl: process.env.EXPO_PUBLIC_VERSION_POLICY_URL,
  androidPackageUrl: process.env.EXPO_PUBLIC_ANDROID_PACKAGE_URL,
  appStoreUrl: process.env.EXPO_PUBLIC_APP_STORE_URL,
  googleMapsApiKey: process.env.EXPO_PUBLIC_GOOGLE_MAPS_API_KEY,
  /** Where address look-up answers; empty for the provider's own address. */
  placesUrl: process.env.EXPO_PUBLIC_PLACES_URL,
  /** The address of a map's tiles, with {z}, {x} and {y} in it; empty for OpenStreetMap's. */
  mapTilesUrl: process.env.EXPO_PUBLIC_MAP_TILES_URL,
  /** Where an OSRM route service answers; empty for its public one. */
  routeServiceUrl: process.env.EXPO_PUBLIC_ROUTE_SERVICE_URL,
  /** Where links to a maps app lead; empty for Google Maps. */
  mapLinksUrl: process.env.EXPO_PUBLIC_MAP_LINKS_URL,
  /** Where a page turns addresses into points and back; empty where pages cannot. */
  browserGeocoderUrl: process.env.EXPO_PUBLIC_BROWSER_GEOCODER_URL,
  /** The base address of the service that draws QR codes. */
  qrImageUrl: process.env.EXPO_PUBLIC_QR_IMAGE_URL,
  pushProjectId: process.env.EXPO_PUBLIC_PUSH_PROJECT_ID,
  /** Where a page listens for pushes; empty where pages get none. */
  browserPushUrl: process.env.EXPO_PUBLIC_BROWSER_PUSH_URL,
  privacyUrl: process.env.EXPO_PUBLIC_PRIVACY_URL,
  termsUrl: process.env.EXPO_PUBLIC_TERMS_URL,
  dataDeletionUrl: process.env.EXPO_PUBLIC_DATA_DELETION_URL,
  supportEmail: process.env.EXPO_PUBLIC_SUPPORT_EMAIL,
  privacyEmail: process.env.EXPO_PUBLIC_PRIVACY_EMAIL,
};

export type Settings = Record<keyof typeof built, string>;

declare global {
  var vorkaSettings: Partial<Settings> | undefined;
}

/** A setting's value, or empty text when neither the page nor the build gives one. */
export function setting(name: keyof Settings): string {
  return globalThis.vorkaSettings?.[name] ?? built[name] ?? '';
}
