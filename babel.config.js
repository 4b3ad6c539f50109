// Every bundle and every test gets React Native's own fetch. Expo's words a missing network differently, and is imported
// by name where an answer is streamed.
process.env.EXPO_PUBLIC_USE_RN_FETCH = '1';

module.exports = (api) => {
  api.cache(true);
  return { presets: ['babel-preset-expo'], plugins: [require.resolve('./scripts/packedText.js')] };
};
