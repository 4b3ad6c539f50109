const { withAndroidManifest } = require('expo/config-plugins');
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

module.exports = {
  expo: {
    name: 'VORKA',
    slug: 'vorka-mobile',
    scheme: 'vorka',
    version,
    orientation: 'portrait',
    platforms: ['android', 'ios', 'web'],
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
      allowBackup: false,
      blockedPermissions: ['android.permission.SYSTEM_ALERT_WINDOW'],
      adaptiveIcon: { foregroundImage: './assets/brand/icon-foreground.png', backgroundColor: '#06301E' },
    },
    plugins: ['expo-secure-store', 'expo-notifications', withLinks],
    extra: { build, eas: { projectId: process.env.EXPO_PUBLIC_PUSH_PROJECT_ID } },
  },
};
