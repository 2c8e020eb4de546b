import { readFileSync } from 'node:fs';
import vm from 'node:vm';
import { createAnimationThread } from './animationThread.mjs';
import { answerAll } from './answers.mjs';
import { createExpo } from './expoModules.mjs';
import { createGestures } from './gestures.mjs';
import { createNativeModules } from './nativeModules.mjs';
import { createNotifications } from './notifications.mjs';
import { createRenderer } from './renderer.mjs';
import { createWebPages } from './webPages.mjs';

/** The global names that the phone's JavaScript engine has. All others of Node's are removed. */
const ENGINE = new Set(
  [
    'Object Function Array Number parseFloat parseInt Infinity NaN undefined Boolean String Symbol Date Promise RegExp',
    'Error AggregateError EvalError RangeError ReferenceError SyntaxError TypeError URIError JSON Math Intl BigInt',
    'ArrayBuffer DataView Int8Array Uint8Array Uint8ClampedArray Int16Array Uint16Array Int32Array Uint32Array',
    'Float32Array Float64Array BigInt64Array BigUint64Array Map Set WeakMap WeakSet WeakRef Proxy Reflect globalThis',
    'decodeURI decodeURIComponent encodeURI encodeURIComponent escape unescape eval isFinite isNaN TextEncoder btoa atob',
  ].flatMap((names) => names.split(' ')),
);
/** What Node has beyond it in the objects that both have, some of it only in newer versions. */
const MISSING = new Map([
  [Array, 'fromAsync'],
  [Array.prototype, 'toSorted'],
  [Object.getPrototypeOf(Uint8Array.prototype), 'toReversed toSorted with'],
  [
    Object.getPrototypeOf(Object.getPrototypeOf([].values())),
    'drop every filter find flatMap forEach map reduce some take toArray',
  ],
  [Intl, 'DisplayNames ListFormat Locale PluralRules RelativeTimeFormat Segmenter'],
  [Map, 'groupBy'],
  [Object, 'groupBy'],
  [Promise, 'try withResolvers'],
  [RegExp, 'escape'],
  [Uint8Array, 'fromBase64 fromHex'],
  [Uint8Array.prototype, 'setFromBase64 setFromHex toBase64 toHex'],
]);

const window = { width: 392, height: 850 };
const FRAME_MS = 16;
/** The level of `console.error`. Warnings don't fail a test. */
const ERROR_LEVEL = 3;

/**
 * Runs the Android bundle without a phone: this process plays the native half of the application, as far as the
 * JavaScript sees it. It can start only once, because it removes Node's globals. `stores` has the data that the
 * application stores. `launch` is what started it, other than a tap on its icon: a `url`, the files `shared`, the
 * `press` on a notification, or the photo `taken` by the camera. `finger` is the user's answer to the key store. `pace` is
 * how many times faster than the user the phone's timers run. `fail` receives every failure that a phone would log or
 * crash from.
 */
export function startPhone({
  bundle,
  appConfig,
  stores,
  appState = 'active',
  createSockets = () => ({}),
  launch = {},
  finger,
  pace = 1,
  fail,
}) {
  const code = readFileSync(bundle, 'utf8');
  const { setTimeout, clearTimeout, setInterval, clearInterval, queueMicrotask } = globalThis;
  const { performance, process } = globalThis;
  const now = () => performance.now();

  const guard =
    (task) =>
    (...values) => {
      try {
        return task(...values);
      } catch (error) {
        fail(error.stack ?? String(error));
      }
    };
  /**
   * The phone stops the timers of an application in the background. Those that were due run when it is in front again.
   */
  let currentState = appState;
  let isAsleep = appState !== 'active';
  const due = new Map();
  const unlessAsleep =
    (task, isDue) =>
    (...values) => {
      if (!isAsleep) task(...values);
      else isDue(() => task(...values));
    };
  const wakeUp = () => {
    isAsleep = false;
    for (const [timer, task] of [...due]) if (due.delete(timer)) task();
  };
  const timers = {
    // Timers are numbers on the phone, and libraries rely on it. Node has objects.
    setTimeout: (task, delay = 0, ...rest) => {
      const keep = (late) => due.set(timer, late);
      const timer = Number(setTimeout(unlessAsleep(guard(task), keep), delay / pace, ...rest));
      return timer;
    },
    clearTimeout: (timer) => {
      due.delete(timer);
      clearTimeout(timer);
    },
    setInterval: (task, ...rest) =>
      Number(
        setInterval(
          unlessAsleep(guard(task), () => {}),
          ...rest,
        ),
      ),
    clearInterval: (timer) => clearInterval(timer),
    queueMicrotask: (task) => queueMicrotask(guard(task)),
  };
  const later = (task) => void setTimeout(guard(task), 0);
  process.on('uncaughtException', (error) => fail(`Uncaught: ${error.stack ?? error}`));
  process.on('unhandledRejection', (error) => fail(`Unhandled rejection: ${error?.stack ?? error}`));

  const callable = new Map();
  const emit = (name, event) => callable.get('RCTDeviceEventEmitter')().emit(name, event);

  const webPages = createWebPages({
    tell: (method, event) => callable.get('RNCWebViewMessagingModule')()[method](event),
    report: fail,
  });
  const renderer = createRenderer({ window, later, report: fail, webPages });
  const animations = createAnimationThread({
    ...{ renderer, now, later, fail },
    onGestureState: (gesture, state) => gestures.activate(gesture, state),
  });
  const gestures = createGestures({ animations, renderer, now });
  const modules = createNativeModules({
    ...{
      window,
      renderer,
      animations,
      gestures,
      stores,
      getAppState: () => currentState,
      later,
      timers,
      emit,
      createSockets,
      launch,
      webPages,
    },
  });
  const answering = new Map(Object.entries(modules).map(([name, module]) => [name, answerAll(module)]));
  const shared = (launch.shared ?? []).map((value) => ({ value, shareType: 'file' }));
  const tasks = [];
  const notifications = createNotifications({
    press: launch.press,
    isOpen: () => currentState === 'active',
    runTask: (taskName, data) => {
      for (const run of tasks) run({ data, error: null, executionInfo: { eventId: '1', taskName } });
    },
  });
  const { expo, ...device } = createExpo({
    ...{ stores, appConfig, shared, tasks, launch, finger },
    notifications: notifications.modules,
  });

  for (const name of Object.getOwnPropertyNames(globalThis)) if (!ENGINE.has(name)) delete globalThis[name];
  for (const [owner, names] of MISSING) for (const name of names.split(' ')) delete owner[name];
  Object.assign(globalThis, timers, {
    global: globalThis,
    expo,
    nativeFabricUIManager: renderer.manager,
    nativePerformanceNow: now,
    nativeLoggingHook: (text, level) => level >= ERROR_LEVEL && fail(text),
    requestAnimationFrame: (draw) => timers.setTimeout(() => draw(now()), FRAME_MS),
    cancelAnimationFrame: timers.clearTimeout,
    HermesInternal: { hasPromise: () => true },
    RN$Bridgeless: true,
    RN$registerCallableModule: (name, create) => void callable.set(name, create),
    RN$LegacyInterop_UIManager_getConstants: () => ({}),
    RN$LegacyInterop_UIManager_getConstantsForViewManager: () => ({}),
    __turboModuleProxy: (name) => answering.get(name) ?? null,
    nativeModuleProxy: new Proxy({}, { get: (_, name) => answering.get(name) }),
  });
  const frames = setInterval(() => {
    animations.draw(now());
    renderer.redraw();
  }, FRAME_MS);

  vm.runInThisContext(code, { filename: 'index.android.bundle' });
  let rootTag = 1;
  const fillWindow = (name) =>
    globalThis.RN$AppRegistry.runApplication(name, { rootTag, initialProps: {}, fabric: true });
  return {
    renderer,
    gestures,
    window,
    wait: (milliseconds) => new Promise((resolve) => setTimeout(resolve, milliseconds)),
    open: fillWindow,
    /** The user chooses a larger display size: the system creates another window before it removes the old one. */
    renewWindow(name) {
      const old = rootTag;
      rootTag += 10;
      fillWindow(name);
      later(() => globalThis.RN$stopSurface(old));
    },
    /** The user leaves for another application ("background") or comes back ("active"). */
    setAppState(state) {
      currentState = state;
      isAsleep ||= state !== 'active';
      emit('appStateDidChange', { app_state: state });
      if (state === 'active') setTimeout(wakeUp, 0);
    },
    /** The user presses the phone's back button, or swipes from the edge. */
    pressBack: () => emit('hardwareBackPress'),
    /** Another application opens an address in this one. */
    openLink: (url) => emit('url', { url }),
    /** Another application shares the file at this address. */
    share(address) {
      shared.push({ value: address, shareType: 'file' });
      emit('url', { url: 'vorlixmail://expo-sharing' });
    },
    notifications,
    ...device,
    stop(code) {
      clearInterval(frames);
      process.exit(code);
    },
  };
}
