/** The folders of `src`. Each may import only from those before it in this list. */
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

/** The folders of `src/mail`, in the same kind of order. */
const MAIL = [
  'records',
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
/** These folders have the screens of the mail, and don't import from each other. */
const MAIL_SCREENS = ['mailbox', 'reader', 'composer'];

/** The room of a file: a folder of `src`, or of `src/mail`. */
const ROOM = '^src/(mail/[^/]+|(?!mail/)[^/]+)/';

/**
 * Builds one rule for dependency-cruiser: files under `house/room` must not import from the
 * folders in `forbidden`, which become the alternatives of one pattern. For `src` and `html`, the
 * rule covers `^src/html/` and forbids `^src/(store|analytics|…|app)/`. The names go into the
 * patterns as they are, so a folder with a character that is special in a pattern would need
 * escaping. The name of the rule leaves out the house, so a folder of `src/mail` must not be
 * called like one of `src`, or two rules would share a name.
 */
const knowsOnly = (house, room, forbidden) => ({
  name: `${room}-knows-only-rooms-before-it`,
  comment:
    'Move what is needed to the folder that should own it, or register it as `src/app/connectRooms.ts` does.',
  severity: 'error',
  // These two files have the types of the whole store and of all route parameters, so they need types from every
  // folder.
  from: { path: `^${house}/${room}/`, pathNot: '^src/(store/state|navigation/paths)\\.ts$' },
  to: { path: `^${house}/(${forbidden.join('|')})/` },
});

/**
 * Turns the three lists into 32 rules. A room may not import what comes after it, so `settings`
 * can't import from `mail` or `app`. The last room, `app`, gets no rule, because nothing comes
 * after it. In `MAIL` even the last folder gets one, as the screens count as later: `outbox` can't
 * import from `mailbox`, `reader` or `composer`. Each screen folder is kept from the other two.
 * Files in `src/mail` also obey the rule of the room `mail`. A new folder must be put into one of
 * the lists, as no rule of order names it otherwise.
 */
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

/** Which files may import which. The comment of each rule gives the reason, or says what to do instead. */
module.exports = {
  forbidden: [
    {
      name: 'no-cycles',
      comment:
        'In a cycle, a module may run before those that it needs. Move shared types into a file of types only.',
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
      name: 'relative-within-a-room',
      comment: 'Import files of the same room by their relative path.',
      severity: 'error',
      from: { path: ROOM },
      to: { path: '^src/$1/', dependencyTypes: ['aliased'] },
    },
    {
      name: 'alias-between-rooms',
      comment: 'Import files of another room by `@/`.',
      severity: 'error',
      from: { path: ROOM },
      to: { path: '^src/', pathNot: '^src/$1/', dependencyTypesNot: ['aliased'] },
    },
    {
      name: 'no-cycles-between-folders-of-the-outbox',
      comment: 'Move the file that both folders need into one of them, or one floor up.',
      severity: 'error',
      scope: 'folder',
      from: { path: '^src/mail/outbox/' },
      to: { circular: true },
    },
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
      name: 'leave-when-unlocked',
      comment:
        'What leaves the application waits for the PIN: open links with `openLink`, all else through `leaveWhenUnlocked`.',
      severity: 'error',
      from: {
        path: '^src/(?!platform/|app/)',
        pathNot: ['^src/accounts/leavingApp\\.ts$', '^src/attachments/actions/fileOperations\\.ts$'],
      },
      to: { path: '^src/platform/(links|fileHandover)\\.ts$' },
    },
    {
      name: 'every-exchange-ends',
      comment: 'Ask a service through `exchange`. An answer that falls silent would otherwise never end.',
      severity: 'error',
      from: { path: '^src/', pathNot: '^src/platform/(exchange|sides|http\\.native)\\.ts$' },
      to: { path: '^src/platform/http(\\.native)?\\.ts$' },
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
    // Tests and their tools may import anything.
    exclude: { path: '(\\.test\\.tsx?$|/testing/)' },
    enhancedResolveOptions: {
      extensions: ['.ts', '.tsx', '.js', '.json'],
      exportsFields: ['exports'],
      conditionNames: ['import', 'require', 'node', 'default'],
    },
  },
};
