const { readFileSync } = require('node:fs');

/** A Babel plugin: `packedText('a-package/file')` becomes that file's text, for pages that must fetch no code. */
module.exports = ({ types }) => ({
  visitor: {
    CallExpression(call) {
      if (!call.get('callee').isIdentifier({ name: 'packedText' })) return;
      const text = readFileSync(require.resolve(call.node.arguments[0].value), 'utf8');
      call.replaceWith(types.stringLiteral(text.replace(/\/\/# sourceMappingURL=.*/, '')));
    },
  },
});
