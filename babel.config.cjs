/** The table of screens names them all, and the start needs one: the module of a screen runs when the table is asked for it. */
const readScreensWhenAsked = ({ types: t }) => ({
  visitor: {
    ImportDeclaration(path) {
      const { source, specifiers } = path.node;
      if (!source.value.endsWith('Screen')) return;
      for (const { local, imported } of specifiers) {
        for (const place of path.scope.getBinding(local.name).referencePaths) {
          const module = t.callExpression(t.identifier('require'), [t.stringLiteral(source.value)]);
          place.replaceWith(t.memberExpression(module, t.identifier(imported.name)));
        }
      }
      path.remove();
    },
  },
});

/**
 * The phone's thread for animations takes its functions as texts, which make a fifth of their code. A browser has no
 * such thread.
 */
module.exports = (api) => {
  const isBrowser = api.caller((caller) => caller?.platform === 'web');
  const withoutTexts = [
    'react-native-worklets/plugin',
    { omitNativeOnlyData: true, substituteWebPlatformChecks: true },
  ];
  return {
    presets: [['babel-preset-expo', { web: { worklets: false, reanimated: false } }]],
    plugins: isBrowser ? [withoutTexts] : [],
    overrides: [
      {
        test: (file) => file?.endsWith('src/app/navigation/screens.tsx') ?? false,
        plugins: [readScreensWhenAsked],
      },
    ],
  };
};
