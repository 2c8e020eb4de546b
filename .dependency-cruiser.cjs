/** Who may know whom. Each rule's comment says why a breach would hurt. */
module.exports = {
  forbidden: [
    {
      name: 'no-cycles',
      comment:
        'A cycle makes the order of creation a matter of luck. Move shared types into a file of types only.',
      severity: 'error',
      from: {},
      to: { circular: true },
    },
    {
      name: 'product-stands-alone',
      comment: 'What serves development and tests must not reach a phone.',
      severity: 'error',
      from: { path: '^src/', pathNot: '/testing/' },
      to: { path: ['^(service|e2e|bench|scripts)/', '/testing/'] },
    },
    {
      name: 'platform-knows-nothing-above',
      severity: 'error',
      from: { path: '^src/platform' },
      to: { path: '^src/(?!platform)' },
    },
    {
      name: 'ui-knows-platform-and-selectors',
      comment: 'Controls serve every area, so they know none; the store reaches them through selectors.',
      severity: 'error',
      from: { path: '^src/ui' },
      to: {
        path: '^src/(?!ui|platform|assets)',
        pathNot: [
          '[sS]electors\\.ts$',
          'types\\.ts$',
          '^src/app/(storeHooks|storeState)\\.ts$',
          '^src/api/deployment\\.ts$',
          '^src/mail/store/(uiSlice|folderModel)\\.ts$',
        ],
      },
    },
    {
      name: 'rules-run-in-plain-node',
      comment: 'Files of rules stay free of the screen libraries, so that a test needs nothing but Node.',
      severity: 'error',
      from: {
        path: '^(src|service)/.*\\.ts$',
        pathNot: ['/use[A-Z][^/]*\\.ts$', '\\.native\\.ts$', '^src/ui/.*(styles|Styles)\\.ts$'],
      },
      to: { path: 'node_modules/(react|react-native)/', dependencyTypesNot: ['type-only'] },
    },
    {
      name: 'screens-belong-to-the-navigator',
      comment: 'Go to a screen by its route name; import a sheet or view from its owner’s index.',
      severity: 'error',
      from: { path: '^src', pathNot: '^src/app/navigation/' },
      to: { path: 'Screen\\.tsx$', dependencyTypesNot: ['type-only'] },
    },
    {
      name: 'store-object-stays-at-the-top',
      comment: 'Services get getState and dispatch handed in.',
      severity: 'error',
      from: { path: '^src', pathNot: '^src/app/(App|Root)\\.tsx$' },
      to: { path: '^src/app/store\\.ts$' },
    },
    {
      name: 'device-libraries-live-in-platform',
      severity: 'error',
      from: { path: '^src/(?!platform)' },
      to: {
        path: 'node_modules/(expo-(?!linear-gradient/)[^/]*|react-native-(mmkv|quick-crypto|webview|nitro-modules)|@react-native-firebase|lottie-react-native|@lottiefiles)/',
        dependencyTypesNot: ['type-only'],
      },
    },
  ],
  options: {
    tsPreCompilationDeps: true,
    tsConfig: { fileName: 'tsconfig.json' },
    doNotFollow: { path: 'node_modules' },
    // Tests and their tools may reach for anything.
    exclude: { path: '(\\.test\\.tsx?$|/testing/)' },
    enhancedResolveOptions: {
      extensions: ['.ts', '.tsx', '.js', '.json'],
      exportsFields: ['exports'],
      conditionNames: ['import', 'require', 'node', 'default'],
    },
  },
};
