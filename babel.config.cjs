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
    plugins: isBrowser ? [withoutTexts, './scripts/handedOnExports.cjs'] : [],
  };
};
