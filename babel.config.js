// Every bundle and every test gets React Native's own fetch. Expo's words a missing network differently, and is imported
// by name where an answer is streamed.
process.env.EXPO_PUBLIC_USE_RN_FETCH = '1';

/**
 * That fetch hands on each answer by a timer, and Android runs no timer while the app isn't in front: of a save that takes several requests
 * only the first would leave when the phone is pocketed. So an answer comes without one. A failure keeps its timer: what is asked right after
 * it would fail too while Android holds back the network, and what has been recorded would look refused.
 */
const answersWithoutTimer = ({ types }) => ({
  visitor: {
    CallExpression(call, { filename }) {
      if (!/[\\/]whatwg-fetch[\\/]/.test(filename)) return;
      if (!call.get('callee').isIdentifier({ name: 'setTimeout' }) || !/\bresolve\(/.test(call)) return;
      call.replaceWith(types.callExpression(types.identifier('queueMicrotask'), [call.node.arguments[0]]));
    },
  },
});

module.exports = (api) => {
  api.cache(true);
  return {
    presets: ['babel-preset-expo'],
    plugins: [require.resolve('./scripts/packedText.js'), answersWithoutTimer],
  };
};
