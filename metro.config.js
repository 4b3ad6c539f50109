const path = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
const own = (file) => ({ type: 'sourceFile', filePath: path.join(__dirname, 'src/platform', file) });

config.resolver.resolveRequest = (context, name, platform) => {
  // React Native's alert does nothing in a browser.
  if (platform === 'web' && name === 'react-native-web/dist/exports/Alert') return own('alert/Alert.web.ts');
  // On a phone the identity library looks past crypto.getRandomValues, and uses Math.random in debug builds.
  if (
    platform !== 'web' &&
    name === './getRandomValues' &&
    /[\\/]amazon-cognito-identity-js[\\/]/.test(context.originModulePath)
  )
    return own('start/getRandomValues.ts');
  // The backend client would bring a sign-in of its own, which app/backend/client.ts never starts.
  if (name === '@supabase/auth-js') return own('start/noBackendSignIn.ts');
  return context.resolveRequest(context, name, platform);
};

// The browser's code reader comes with the app.
config.resolver.assetExts.push('wasm');

// Every module runs when it is first used, so that start-up pays only for what the first screen shows.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: true, inlineRequires: true },
});

// Expo writes these settings into the app's modules, and a build server keeps them for the next build, which may have others.
config.cacheVersion = JSON.stringify(
  Object.entries(process.env)
    .filter(([name]) => name.startsWith('EXPO_PUBLIC_'))
    .sort(),
);

// The local backend's files change all the time and are no part of the app.
config.resolver.blockList = [config.resolver.blockList ?? [], /[\\/]\.local[\\/]/].flat();

module.exports = config;
