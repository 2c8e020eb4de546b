/*
 * Plays the native side of the Expo packages with objects in memory. `createExpo` builds the
 * modules around the maps in `stores`, and `expo.modules` wraps each one with `answerAll` when it
 * is first asked for, so a call that has no entry here is accepted silently. Requests go out
 * through `send`, while files, cookies and secrets stay in the stores, where other parts of the
 * phone can reach them. The functions returned beside `expo` let a test look at the clipboard and
 * at the picture for recent applications.
 */
import { buffer } from 'node:stream/consumers';
import { answerAll } from './answers.mjs';
import { send } from './http.mjs';
import { createKeyStore } from './keyStore.mjs';

/** Optional modules that packages look for. */
const ABSENT = new Set(['ExpoUpdates', 'ExpoGo', 'NativeModulesProxy', 'ExpoModulesCoreJSLogger']);

/**
 * `listeners` is created by the first `addListener`, so an object without listeners can emit too.
 * Removing does nothing here, so a listener stays as long as its emitter.
 */
class Emitter {
  addListener(name, listener) {
    this.listeners ??= new Map();
    // A new list replaces the old one, so a listener added during `emit` doesn't get the event
    // under way.
    this.listeners.set(name, [...(this.listeners.get(name) ?? []), listener]);
    return { remove() {} };
  }
  emit(name, ...values) {
    for (const listener of this.listeners?.get(name) ?? []) listener(...values);
  }
  removeListener() {}
  removeAllListeners() {}
}

/** The phone's HTTP client, which stores the cookies. */
function createHttpClient(cookies) {
  // `answer` is set by `NativeRequest.start`, so the status, headers and body can be read only
  // after that has finished.
  class NativeResponse extends Emitter {
    get _rawHeaders() {
      // A header with several values becomes one text: `['a', 'b']` turns into `a,b`.
      return Object.entries(this.answer.headers).map(([name, value]) => [name, String(value)]);
    }
    get status() {
      return this.answer.statusCode;
    }
    /** Returns an answer that has arrived whole before it is read, as most do. Others come piece by piece. */
    async startStreaming() {
      // The header is a text, so a length of `0` counts as present too. Without the header the
      // result is `null`, and the body follows through the events of `stream`.
      if (this.answer.headers['content-length']) return new Uint8Array(await buffer(this.answer));
      void this.stream();
      return null;
    }
    async stream() {
      try {
        for await (const piece of this.answer) this.emit('didReceiveResponseData', new Uint8Array(piece));
        this.emit('didComplete');
      } catch (error) {
        // Nobody awaits `stream`, so a broken connection has to be reported as an event.
        this.emit('didFailWithError', error.message);
      }
    }
    cancelStreaming() {}
  }
  class NativeRequest extends Emitter {
    constructor(response) {
      super();
      this.response = response;
    }
    async start(url, { method, headers, credentials }, body) {
      // For other requests an empty map stands in, so they neither see nor change the stored
      // cookies.
      const isKnown = credentials === 'include';
      const options = {
        method,
        headers: Object.fromEntries(headers),
        cookies: isKnown ? cookies : new Map(),
      };
      // Kept before the wait, so that `cancel` can reach a request that has no answer yet.
      this.sent = send(url, options, body);
      this.response.answer = await this.sent.answer;
    }
    cancel() {
      this.sent?.cancel();
    }
  }
  return { NativeRequest, NativeResponse };
}

/** Gives access to the files of react-native-blob-util by their `file://` addresses. */
function createFileSystem(files) {
  const toPath = (uri) => decodeURI(uri.replace('file://', ''));
  class FileSystemFile extends Emitter {
    constructor(uri) {
      super();
      this.uri = uri;
    }
    validatePath() {}
    get exists() {
      return files.has(toPath(this.uri));
    }
    write(text) {
      files.set(toPath(this.uri), { type: 'file', data: new TextEncoder().encode(text) });
    }
  }
  class FileSystemDirectory extends FileSystemFile {
    /**
     * Only makes the object. The file exists in the store once `write` is called, which asks for
     * no parent folder.
     */
    createFile(name) {
      return new FileSystemFile(`${this.uri.replace(/\/$/, '')}/${encodeURIComponent(name)}`);
    }
  }
  return { FileSystemFile, FileSystemDirectory };
}

/** A player whose sound never ends. */
class AudioPlayer extends Emitter {
  constructor() {
    super();
    // The first status waits for a microtask, so whoever creates the player can add a listener
    // right after the constructor.
    queueMicrotask(() => this.tell(false));
  }
  tell(playing) {
    this.emit('playbackStatusUpdate', { isLoaded: true, duration: 12, currentTime: 0, playing });
  }
  play() {
    this.tell(true);
  }
  pause() {}
  remove() {}
  release() {}
  replace() {}
  setActiveForLockScreen() {}
  clearLockScreenControls() {}
  setPlaybackRate() {}
  async seekTo() {}
}

/**
 * Creates `globalThis.expo`, the native half of the Expo packages, and functions that tell what the user sees of them.
 */
export function createExpo({ stores, appConfig, shared, tasks, notifications, launch, finger }) {
  // Opens a store or creates it in `stores`. A caller that passes the same `stores` to another
  // start therefore finds the earlier contents again.
  const openStore = (name) => stores.get(name) ?? stores.set(name, new Map()).get(name);
  const keyStore = createKeyStore(openStore('secrets'), { finger });
  const files = openStore('files');
  let clipboard = '';
  let isPictureHidden = false;
  // Write functions here as arrows or methods. `answerAll` takes whatever has a `prototype` for a
  // class and hands it out unchanged, so a `function` expression would lose the delay of its
  // answers.
  const modules = {
    ExpoApplication: { nativeApplicationVersion: '1.0.0', applicationId: 'example.vorlix.mail' },
    ExpoClipboard: {
      getStringAsync: async () => clipboard,
      setStringAsync: async (text) => {
        clipboard = text;
        return true;
      },
    },
    ExpoAudio: { AudioPlayer, AudioRecorder: class {}, setAudioModeAsync: async () => {} },
    ExpoDevice: { isDevice: true, modelName: 'Phone', osVersion: '15', platformApiLevel: 35 },
    ExponentImagePicker: {
      requestCameraPermissionsAsync: async () => ({ granted: false, canAskAgain: true }),
      // `launch.taken` is read at each call, so it can also be set after `createExpo`.
      getPendingResultAsync: async () => launch.taken ?? null,
      async launchImageLibraryAsync() {
        files.set('/caches/ImagePicker/boat.jpg', { type: 'file', data: new Uint8Array(2048) });
        // A picture from another application's album, which reports no size.
        const photo = { uri: 'file:///caches/ImagePicker/boat.jpg', fileName: 'boat.jpg', fileSize: 0 };
        return { canceled: false, assets: [{ ...photo, mimeType: 'image/jpeg' }] };
      },
    },
    ExpoDocumentPicker: { getDocumentAsync: async () => ({ canceled: true, assets: null }) },
    ExpoFetchModule: createHttpClient(openStore('cookies')),
    ExpoHaptics: {
      impactAsync: async () => {},
      notificationAsync: async () => {},
      selectionAsync: async () => {},
    },
    // The result of an Android activity arrives as a text for logs.
    ExpoIntentLauncher: {
      startActivity: async () => ({
        resultCode: -1,
        data: 'Intent { dat=content://documents/... flg=0x43 }',
      }),
    },
    ExpoLocalization: {
      getLocales: () => [{ languageTag: 'en-US', languageCode: 'en' }],
      getCalendars: () => [{ timeZone: 'UTC' }],
    },
    ExpoNetwork: { getNetworkStateAsync: async () => ({ isConnected: true }) },
    ExpoSecureStore: keyStore.module,
    ...notifications,
    ExpoSharing: { getSharedPayloads: () => [...shared], clearSharedPayloads: () => void shared.splice(0) },
    ExpoTaskManager: {
      // Whatever the event's name, the listener lands in `tasks`, through which the caller of
      // `createExpo` can run it.
      addListener: (_name, runTask) => void tasks.push(runTask),
      notifyTaskFinishedAsync: async () => null,
    },
    NotificationsServerRegistrationModule: { getRegistrationInfoAsync: async () => null },
    VorlixPhone: {
      async takeLentFile(_address, path) {
        // The size reported below comes from these bytes, so the two agree at 1024.
        const data = new Uint8Array(1024);
        files.set(path, { type: 'file', data });
        return { name: 'harbour.jpg', size: data.length };
      },
      async saveAs(name, path) {
        // The new address gets the same entry as `path`, so the bytes are shared and not copied.
        files.set(`content://documents/${name}`, files.get(path));
        return true;
      },
      async writeIntoDownloads(name, text) {
        files.set(`/downloads/${name}`, { type: 'file', data: new TextEncoder().encode(text) });
        return name;
      },
      // Fills the same clipboard as `setStringAsync`, so `getClipboard` shows secrets too.
      copySecret: async (text) => {
        clipboard = text;
      },
      async hideInRecentApplications(isHidden) {
        isPictureHidden = isHidden;
      },
    },
    FileSystem: createFileSystem(files),
    ExponentConstants: { manifest: JSON.stringify(appConfig) },
  };
  const answering = new Map();
  const find = (name) => {
    // The wrapped module is kept, so that repeated lookups give the same object. The default
    // `addListener` stands first, which lets a module such as `ExpoTaskManager` replace it with
    // its own.
    if (!answering.has(name))
      answering.set(name, answerAll({ addListener: () => ({ remove() {} }), ...modules[name] }));
    return answering.get(name);
  };
  const expo = {
    modules: new Proxy({}, { get: (_, name) => (ABSENT.has(name) ? undefined : find(name)) }),
    EventEmitter: Emitter,
    NativeModule: Emitter,
    SharedObject: Emitter,
    SharedRef: Emitter,
    getViewConfig: () => ({ validAttributes: { colors: true }, directEventTypes: {} }),
  };
  return {
    expo,
    sensor: keyStore.sensor,
    getClipboard: () => clipboard,
    /** Whether the list of recent applications shows the last picture of the screen. */
    isSeenInRecents: () => !isPictureHidden,
  };
}
