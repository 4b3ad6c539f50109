const { existsSync, readFileSync } = require('node:fs');
const { join } = require('node:path');
const {
  AndroidConfig,
  CodeGenerator,
  withAndroidManifest,
  withAndroidStyles,
  withAppBuildGradle,
  withGradleProperties,
  withMainActivity,
} = require('expo/config-plugins');
const version = require('./package.json').version;

// The build number counts up with every release; the version policy speaks of it.
const build = Number(process.env.VORKA_BUILD_NUMBER || 1);
const identifier = process.env.VORKA_APP_ID || 'com.vorka.mobile';

/** A phone tells an app whether an address can be opened only for the kinds that the app names. */
const withLinks = (config) =>
  withAndroidManifest(config, (android) => {
    const links = ['mailto', 'tel', 'whatsapp'].map((scheme) => ({
      action: [{ $: { 'android:name': 'android.intent.action.VIEW' } }],
      data: [{ $: { 'android:scheme': scheme } }],
    }));
    android.modResults.manifest.queries.push({ intent: links });
    return android;
  });

/**
 * The screens are laid out from left to right only. Without this, an Arabic phone may mirror them. A library that says otherwise would stop
 * the build, unless the app's word replaces its own.
 */
const withOneDirection = (config) =>
  withAndroidManifest(config, (android) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(android.modResults);
    application.$['android:supportsRtl'] = 'false';
    application.$['tools:replace'] = 'android:supportsRtl';
    return android;
  });

/** The generated project would sign a release with the debug key, which everybody has. Without a key store it stays unsigned. */
const withReleaseKey = (config) =>
  withAppBuildGradle(config, (gradle) => {
    if (gradle.modResults.contents.includes('VORKA_KEYSTORE')) return gradle;
    gradle.modResults.contents += `
android.buildTypes.release.signingConfig = !System.getenv('VORKA_KEYSTORE') ? null : android.signingConfigs.create('release') {
    it.storeFile = file(System.getenv('VORKA_KEYSTORE'))
    it.storePassword = System.getenv('VORKA_KEYSTORE_PASSWORD')
    it.keyAlias = 'vorka'
    it.keyPassword = System.getenv('VORKA_KEYSTORE_PASSWORD')
}
`;
    return gradle;
  });

/** React Native measures a line without its ink. Android would break the line with it, and hide the last word. */
const withWholeLines = (config) =>
  withAndroidStyles(config, (styles) => {
    AndroidConfig.Styles.assignStylesValue(styles.modResults, {
      add: true,
      parent: AndroidConfig.Styles.getAppThemeGroup(),
      name: 'android:useBoundsForWidth',
      value: 'false',
    });
    return styles;
  });

/** A release ends with a check of the whole app, which needs more memory for classes than the generated project grants. */
const withMemory = (config) =>
  withGradleProperties(config, (gradle) => {
    const jvm = gradle.modResults.find(({ key }) => key === 'org.gradle.jvmargs');
    jvm.value = jvm.value.replace(/MaxMetaspaceSize=\w+/, 'MaxMetaspaceSize=1g');
    return gradle;
  });

/**
 * A phone goes on using a connection that has died, as in a lift, until a ping fails. What still waits then is sent again. So the pings are
 * further apart than the 10 seconds after which the app gives a write up.
 *
 * Writes that the backend would carry out twice have a `Prefer` header, or go to the function that makes bills of documents. They aren't
 * sent again, since their body says that it can be read only once.
 *
 * In a Wi-Fi whose IPv6 leads nowhere Android waits for the first address for ever. So those of IPv6 come last.
 */
const connections = `    com.facebook.react.modules.network.OkHttpClientProvider.run {
      setOkHttpClientFactory {
        createClientBuilder()
          .pingInterval(15, java.util.concurrent.TimeUnit.SECONDS)
          .dns(object : okhttp3.Dns {
            override fun lookup(hostname: String) =
              okhttp3.Dns.SYSTEM.lookup(hostname).sortedBy { it is java.net.Inet6Address }
          })
          .addInterceptor { chain ->
            val request = chain.request()
            val body = request.body
            val mayRepeat = request.header("Prefer") == null && !request.url.encodedPath.endsWith("/document-intelligence")
            if (body == null || mayRepeat) chain.proceed(request)
            else chain.proceed(request.newBuilder().method(request.method, object : okhttp3.RequestBody() {
              override fun contentType() = body.contentType()
              override fun contentLength() = body.contentLength()
              override fun writeTo(sink: okio.BufferedSink) = body.writeTo(sink)
              override fun isOneShot() = true
            }).build())
          }
          .build()
      }
    }`;

/** An app that Android has ended in the background comes back with what first opened it, perhaps a push that was tapped long ago. */
const forgetOldPush = `    if (savedInstanceState != null) intent?.removeExtra("google.message_id")`;

/** What happens before React Native starts, since it keeps its first client. Fails if the generated activity has no such place. */
const withFirstSteps = (config) =>
  withMainActivity(config, (activity) => {
    activity.modResults.contents = CodeGenerator.mergeContents({
      src: activity.modResults.contents,
      newSrc: `${connections}\n${forgetOldPush}`,
      tag: 'vorka',
      anchor: /super\.onCreate\(null\)/,
      offset: 0,
      comment: '    //',
    }).contents;
    return activity;
  });

/**
 * The Android project has the maps key of the day when it was made, whatever the environment says since. The build, which keeps
 * these settings in the app, comes after that.
 */
function hasMapKey() {
  const manifest = join(__dirname, 'android/app/src/main/AndroidManifest.xml');
  return existsSync(manifest) && readFileSync(manifest, 'utf8').includes('com.google.android.geo.API_KEY');
}

// Several plugins write the same text; one that is told `false` takes the permission from the others too.
const cameraPermission =
  'VORKA uses the camera to scan codes and to photograph goods, deliveries and documents.';
const microphonePermission = 'VORKA uses the microphone when you ask the assistant by voice.';
const photosPermission = 'VORKA attaches the pictures that you choose to products, deliveries and documents.';
const locationWhenInUsePermission = 'VORKA uses your location for attendance and deliveries.';
const mapsKey = process.env.EXPO_PUBLIC_GOOGLE_MAPS_API_KEY;

module.exports = {
  expo: {
    name: 'VORKA',
    slug: 'vorka-mobile',
    scheme: 'vorka',
    version,
    orientation: 'portrait',
    platforms: ['android', 'ios', 'web'],
    // On Android through expo-system-ui, which no code imports.
    userInterfaceStyle: 'light',
    icon: './assets/brand/icon.png',
    web: { bundler: 'metro', output: 'single', name: 'VORKA', favicon: './assets/brand/icon.png' },
    ios: {
      bundleIdentifier: identifier,
      buildNumber: String(build),
      infoPlist: { LSApplicationQueriesSchemes: ['whatsapp'] },
    },
    android: {
      package: identifier,
      versionCode: build,
      // Without this file of the push project a phone gets no push token.
      googleServicesFile: process.env.VORKA_GOOGLE_SERVICES_FILE || undefined,
      allowBackup: false,
      blockedPermissions: ['android.permission.SYSTEM_ALERT_WINDOW'],
      adaptiveIcon: { foregroundImage: './assets/brand/icon-foreground.png', backgroundColor: '#06301E' },
    },
    plugins: [
      'expo-secure-store',
      // On the ground of the animated splash, which follows it.
      [
        'expo-splash-screen',
        { image: './assets/brand/mark.png', imageWidth: 120, backgroundColor: '#030D1E' },
      ],
      [
        'expo-notifications',
        { icon: './assets/brand/notification.png', color: '#16A34A', defaultChannel: 'default' },
      ],
      ['expo-camera', { cameraPermission, microphonePermission }],
      ['expo-image-picker', { photosPermission, cameraPermission, microphonePermission }],
      [
        'expo-location',
        {
          locationWhenInUsePermission,
          locationAlwaysPermission: false,
          locationAlwaysAndWhenInUsePermission: false,
          motionUsagePermission: false,
        },
      ],
      ['expo-audio', { microphonePermission, enableBackgroundPlayback: false }],
      ['react-native-maps', { androidGoogleMapsApiKey: mapsKey, iosGoogleMapsApiKey: mapsKey }],
      withLinks,
      withOneDirection,
      withReleaseKey,
      withWholeLines,
      withMemory,
      withFirstSteps,
    ],
    extra: { build, hasMapKey: hasMapKey(), eas: { projectId: process.env.EXPO_PUBLIC_PUSH_PROJECT_ID } },
  },
};
