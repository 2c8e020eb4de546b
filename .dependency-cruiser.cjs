/** The rooms of the house: each may know those before it in this list, never one behind it. */
const ROOMS = [
  'platform',
  'deployment',
  'html',
  'store',
  'analytics',
  'navigation',
  'ui',
  'accounts',
  'api',
  'mailSafety',
  'smartcards',
  'attachments',
  'auth',
  'addresses',
  'workspace',
  'settings',
  'mail',
  'app',
];

/** So does the mail, within its own. */
const MAIL = [
  'folders',
  'bodies',
  'systemMessages',
  'lists',
  'changes',
  'live',
  'ai',
  'people',
  'sealed',
  'quotes',
  'outbox',
];
/** The screens of the mail, which don't know each other. */
const MAIL_SCREENS = ['mailbox', 'reader', 'composer'];

const knowsOnly = (house, room, forbidden) => ({
  name: `${room}-knows-only-rooms-before-it`,
  comment: 'Move the small thing that is needed to the room that should own it.',
  severity: 'error',
  // The type of the whole store and the types of route parameters name what every room holds.
  from: { path: `^${house}/${room}/`, pathNot: '^src/(store/state|navigation/paths)\\.ts$' },
  to: { path: `^${house}/(${forbidden.join('|')})/` },
});

const orderOfRooms = [
  ...ROOMS.slice(0, -1).map((room, place) => knowsOnly('src', room, ROOMS.slice(place + 1))),
  ...MAIL.map((room, place) => knowsOnly('src/mail', room, [...MAIL.slice(place + 1), ...MAIL_SCREENS])),
  ...MAIL_SCREENS.map((room) =>
    knowsOnly(
      'src/mail',
      room,
      MAIL_SCREENS.filter((other) => other !== room),
    ),
  ),
];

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
    ...orderOfRooms,
    {
      name: 'rules-run-in-plain-node',
      comment: 'Files of rules stay free of the screen libraries, so that a test needs nothing but Node.',
      severity: 'error',
      from: {
        path: '^(src|service)/.*\\.ts$',
        pathNot: ['/use[A-Z][^/]*\\.ts$', '\\.native\\.ts$', '^src/ui/.*(styles|Styles)\\.ts$'],
      },
      to: {
        path: 'node_modules/(react|react-native|react-native-(reanimated|worklets|gesture-handler))/',
        dependencyTypesNot: ['type-only'],
      },
    },
    {
      name: 'screens-belong-to-the-navigator',
      comment: 'Go to a screen by its route name.',
      severity: 'error',
      from: { path: '^src', pathNot: '^src/app/navigation/' },
      to: { path: 'Screen\\.tsx$', dependencyTypesNot: ['type-only'] },
    },
    {
      name: 'views-come-from-their-owners-index',
      comment: 'A sheet or view that another area shows is exported by its owner’s index.ts.',
      severity: 'error',
      from: { path: '^src/(mail/[^/]+|[^/]+)/' },
      to: { path: '^src/.*\\.tsx$', pathNot: ['^src/$1/', '^src/platform/', 'Screen\\.tsx$'] },
    },
    {
      name: 'store-object-stays-at-the-top',
      comment: 'Services get getState and dispatch handed in.',
      severity: 'error',
      from: { path: '^src', pathNot: '^src/app/(App|Root)\\.tsx$' },
      to: { path: '^src/app/store\\.ts$' },
    },
    {
      name: 'one-way-out',
      comment:
        'What leaves the application waits for the PIN: open links with `openLink`, all else through `letOut`.',
      severity: 'error',
      from: {
        path: '^src/(?!platform/|app/)',
        pathNot: ['^src/accounts/wayOut\\.ts$', '^src/attachments/actions/fileOperations\\.ts$'],
      },
      to: { path: '^src/platform/(links|fileHandover)\\.ts$' },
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
