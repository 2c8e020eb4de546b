/*
 * Answers the calls that JavaScript libraries make to native code, with Node's crypto, a cipher
 * library and Maps doing the work. `createNativeModules` takes the parts of the simulated phone
 * and hands each to the modules that need it. Some modules put their object on `globalThis` only
 * when their install function runs, so that call has to come before any use of the object. The
 * key-value stores and the file module receive the same `stores`.
 */
import { createHash, pbkdf2Sync, randomFillSync } from 'node:crypto';
import { cbc } from '@noble/ciphers/aes.js';
import { bytesToHex, concatBytes, hexToBytes } from '@noble/ciphers/utils.js';
import { answerAll } from './answers.mjs';
import { createFiles } from './files.mjs';

/**
 * Copies only the bytes that the view covers. A small Node Buffer can lie inside a larger shared
 * block, so its whole `buffer` could hold foreign bytes: 32 bytes at offset 64 need `slice(64,
 * 96)`.
 */
const toArrayBuffer = ({ buffer, byteOffset, length }) => buffer.slice(byteOffset, byteOffset + length);
/**
 * Strings pass unchanged, and Node's crypto reads them as UTF-8. An ArrayBuffer needs a view,
 * because a hash's `update` rejects a bare one.
 */
const toBytes = (data) => (typeof data === 'string' ? data : new Uint8Array(data));

/**
 * Each hasher keeps one running hash. `createHash` has to come first, and again after `digest`,
 * because Node refuses to use a finished hash.
 */
function createHasher() {
  let hash;
  return {
    createHash(algorithm) {
      // This calls Node's imported function, not the method itself: a method's name creates no
      // variable in its body.
      hash = createHash(algorithm);
    },
    update: (data) => void hash.update(toBytes(data)),
    digest: () => toArrayBuffer(hash.digest()),
  };
}

/** Returns all data at the end, because the application never needs a part earlier. */
function createCipher({ isCipher, cipherKey, iv }) {
  const parts = [];
  return {
    update(data) {
      parts.push(new Uint8Array(data));
      return new ArrayBuffer(0);
    },
    final() {
      // The cipher adds PKCS#7 padding by default, so 16 bytes of plain data become 32, and
      // decrypting throws if the padding is wrong. The key's length selects the AES variant.
      const cipher = cbc(new Uint8Array(cipherKey), new Uint8Array(iv));
      const data = concatBytes(...parts);
      return toArrayBuffer(isCipher ? cipher.encrypt(data) : cipher.decrypt(data));
    },
  };
}

const toLetter = (byte) => String.fromCharCode(byte);
/**
 * Every encoding other than "hex" is treated as UTF-8, here and in `fromText`.
 */
const toText = (bytes, encoding) =>
  encoding === 'hex' ? bytesToHex(bytes) : new TextDecoder().decode(bytes);
const fromText = (text, encoding) => (encoding === 'hex' ? hexToBytes(text) : new TextEncoder().encode(text));

/** The native objects of libraries that call C++ directly, without React Native. */
const createHybrids = (stores) => ({
  Cipher: () => ({
    // The answer is the same for every name: AES-256 in CBC mode, with a key of 32 bytes.
    getCipherInfo: (name) => ({ name, mode: 'cbc', blockSize: 16, ivLength: 16, keyLength: 32 }),
  }),
  CipherFactory: () => ({ createCipher }),
  Hash: createHasher,
  Pbkdf2: () => ({
    pbkdf2Sync: (password, salt, rounds, length, digest) =>
      toArrayBuffer(pbkdf2Sync(toBytes(password), toBytes(salt), rounds, length, digest)),
  }),
  Random: () => ({
    // The view shares the memory of the given ArrayBuffer, so the random bytes land in the
    // caller's own buffer, which is also the result.
    randomFillSync: (buffer, offset, size) => randomFillSync(new Uint8Array(buffer), offset, size).buffer,
  }),
  Utils: () => ({
    bufferToString: (buffer, encoding, start, end) =>
      toText(new Uint8Array(buffer).subarray(start, end), encoding),
    stringToBuffer: (text, encoding) => toArrayBuffer(fromText(text, encoding)),
  }),
  MMKVPlatformContext: () => ({ getBaseDirectory: () => '/data' }),
  MMKVFactory: () => ({ initializeMMKV() {}, createMMKV: ({ id }) => openStore(stores, id) }),
});

function openStore(stores, id) {
  // The first use of an id registers its Map in `stores`. Opening the id again yields the same
  // values, and whoever holds `stores` can save them.
  const values = stores.get(id) ?? stores.set(id, new Map()).get(id);
  // A value of another type reads as undefined: after `set('a', 1)`, `getNumber('a')` gives 1 and
  // `getString('a')` gives undefined.
  const read = (type) => (key) => (typeof values.get(key) === type ? values.get(key) : undefined);
  return {
    byteSize: 4096,
    getString: read('string'),
    getNumber: read('number'),
    getBoolean: read('boolean'),
    set: (key, value) => void values.set(key, value),
    remove: (key) => values.delete(key),
    getAllKeys: () => [...values.keys()],
    clearAll: () => values.clear(),
    checkContentChanged() {},
    trim() {},
  };
}

/**
 * The native modules of the Android project's packages, by the names that JavaScript uses. A module with an empty
 * record exists and does nothing. A new package with a native module needs a line here.
 */
export function createNativeModules(phone) {
  const {
    window,
    renderer,
    animations,
    gestures,
    stores,
    getAppState,
    later,
    timers,
    emit,
    createSockets,
    launch,
    webPages,
  } = phone;
  const insets = { top: 24, right: 0, bottom: 24, left: 0 };
  const constants = (values) => ({ getConstants: () => values });
  const hybrids = createHybrids(stores);
  // With a scale of 1, physical pixels equal layout units, so the window's size serves for both.
  // 160 dpi is Android's density for that scale.
  const screen = { ...window, scale: 1, fontScale: 1, densityDpi: 160 };
  return {
    AccessibilityInfo: {},
    AppState: {
      getConstants: () => ({ initialAppState: getAppState() }),
      // The state is read when the answer is delivered, not when it is requested, so a change in
      // between is reported.
      getCurrentAppState: (answer) => later(() => answer({ app_state: getAppState() })),
    },
    Appearance: { getColorScheme: () => 'light' },
    BlobModule: constants({ BLOB_URI_SCHEME: 'content', BLOB_URI_HOST: 'blobs' }),
    DeviceEventManager: {},
    DeviceInfo: constants({
      Dimensions: { windowPhysicalPixels: screen, screenPhysicalPixels: screen },
      isEdgeToEdge: true,
    }),
    DialogManagerAndroid: constants({}),
    ExceptionsManager: {},
    FileReaderModule: {},
    HeadlessJsTaskSupport: {},
    I18nManager: constants({ isRTL: false, doLeftAndRightSwapInRTL: true }),
    ImageLoader: {},
    IntentAndroid: { getInitialURL: async () => launch.url ?? null },
    KeyboardController: constants({}),
    KeyboardObserver: {},
    NativeAnimatedModule: {},
    NativeDOMCxx: renderer.document,
    NativeIdleCallbacksCxx: {
      // An idle task is a timer of 1 ms here, which is why clearing a timer also cancels it.
      requestIdleCallback: (task) =>
        timers.setTimeout(task, 1, { didTimeout: false, timeRemaining: () => 40 }),
      cancelIdleCallback: timers.clearTimeout,
    },
    NativeMicrotasksCxx: { queueMicrotask: timers.queueMicrotask },
    // All experimental features are off.
    NativeReactNativeFeatureFlagsCxx: new Proxy({}, { has: () => true, get: () => () => false }),
    NativeRNFBTurboAnalytics: {},
    NativeRNFBTurboApp: constants({ NATIVE_FIREBASE_APPS: [], FIREBASE_RAW_JSON: '{}' }),
    NativeRNFBTurboUtils: constants({}),
    Networking: {},
    NitroModules: {
      install() {
        globalThis.NitroModulesProxy = {
          version: '0',
          // Each call creates a new object, so two hashers never share a hash. An unknown name
          // gets an empty object instead of an error, and fails only when one of its methods is
          // called.
          createHybridObject: (name) => hybrids[name]?.() ?? {},
          box: (value) => ({ unbox: () => value }),
        };
      },
    },
    PermissionsAndroid: {},
    PlatformConstants: constants({
      Version: 35,
      Release: '15',
      isTesting: false,
      reactNativeVersion: { major: 0, minor: 85, patch: 0 },
    }),
    QuickBase64: {
      // `btoa` wants one character per byte: 72 and 105 become "Hi", then "SGk=". `Array.from`
      // does the mapping because a typed array's own `map` would turn the letters back into
      // numbers.
      base64FromArrayBuffer: (bytes) => btoa(Array.from(new Uint8Array(bytes), toLetter).join('')),
      base64ToArrayBuffer: (text) => Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0)).buffer,
    },
    ReactNativeBlobUtil: createFiles({ stores, later, emit }),
    ReanimatedModule: {
      installTurboModule() {
        animations.startAnimations();
        // The event functions of `gestures` are part of this proxy, so a listener registered
        // through it is the one that `drag` later calls.
        globalThis.__reanimatedModuleProxy = answerAll({
          getStaticFeatureFlag: () => false,
          ...gestures.events,
        });
        return true;
      },
    },
    // An application that a message has started in the background has no window yet.
    RNCSafeAreaContext: {
      getConstants: () => ({
        initialWindowMetrics:
          getAppState() === 'active' ? { insets, frame: { x: 0, y: 0, ...window } } : null,
      }),
    },
    RNCWebViewModule: webPages.module,
    RNGestureHandlerModule: gestures.recogniser,
    RNSModule: {},
    RNSVGRenderableModule: {},
    RNSVGSvgViewModule: {},
    SegmentFetcher: {},
    ShareModule: {},
    SoundManager: {},
    SourceCode: constants({ scriptURL: 'assets://index.android.bundle' }),
    StatusBarManager: constants({ HEIGHT: insets.top }),
    ToastAndroid: constants({}),
    UIManager: constants({}),
    Vibration: {},
    WebSocketModule: createSockets(emit),
    WorkletsModule: {
      installTurboModule() {
        globalThis.__workletsModuleProxy = animations.createProxy();
        animations.start();
        return true;
      },
    },
  };
}
