/*
 * Runs worklets in a `vm` context and moves values between it and the main context as parcels,
 * objects whose `unpack(runtime)` builds the value with that runtime's own constructors. The
 * create functions of `createProxy` pack a value and return a reference, `parcels` leads from the
 * reference back to the parcel, and `take` fetches it when a worklet is to run or a result is
 * read. `start` has to come before the first worklet is unpacked here, because it loads the
 * unpackers, and `startAnimations` adds what animations call. After that, `tell` and `draw` bring
 * in events and frames.
 */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import vm from 'node:vm';

/**
 * Resolving `package.json` gives the folder of the installed package, whatever its entry file is.
 */
const worklets = dirname(createRequire(import.meta.url).resolve('react-native-worklets/package.json'));

/** The library stores the code that every runtime needs as text in its C++ sources. */
function readUnpacker(name) {
  const source = readFileSync(join(worklets, `Common/cpp/worklets/Resources/${name}.cpp`), 'utf8');
  // A source may hold its code in several raw string literals. They are joined without a
  // separator, so a piece may end in the middle of a statement. Without a match the result is an
  // empty text, and no error arises here.
  return [...source.matchAll(/R"DELIMITER__\(([\s\S]*?)\)DELIMITER__"/g)].map(([, code]) => code).join('');
}

/**
 * The thread of gestures and animations, which is a second JavaScript context. The two contexts share nothing: as on
 * the phone, each value is taken apart here and built anew there. So functions and values that can't be passed fail
 * here as well.
 */
export function createAnimationThread({ renderer, now, later, fail, onGestureState }) {
  const context = vm.createContext({});
  const main = { globals: globalThis, createObject: () => ({}), createArray: () => [] };
  // These functions are compiled inside the context, so the objects and lists they create have its
  // prototypes and pass its `instanceof` checks.
  const own = {
    globals: vm.runInContext('globalThis', context),
    createObject: vm.runInContext('() => ({})', context),
    createArray: vm.runInContext('() => []', context),
  };

  /** The packed values by the objects that stand for them. Both runtimes can unpack them. */
  const parcels = new WeakMap();
  // The reference carries only a mark. The parcel stays outside it, and the weak map doesn't keep
  // either alive once the reference is gone.
  const hand = (runtime, parcel) => {
    const reference = runtime.createObject();
    reference.__serializableRef = true;
    parcels.set(reference, parcel);
    return reference;
  };
  // `undefined` needs no reference, so a worklet without a result passes. Other values that `hand`
  // didn't create are refused, even `null` and plain numbers, because they have to be packed
  // first.
  const take = (reference) => {
    if (reference === undefined) return packValue(undefined);
    const parcel = parcels.get(reference);
    if (!parcel) throw new Error(`Not prepared for the animation thread: ${String(reference)}`);
    return parcel;
  };

  const packValue = (value) => ({ unpack: () => value });
  // The items must be references already. `take` runs here, so an unprepared item fails during
  // packing and not later on the other side.
  const packList = (values) => {
    const items = Array.from(values, take);
    return {
      unpack(runtime) {
        const list = runtime.createArray();
        for (const item of items) list.push(item.unpack(runtime));
        return list;
      },
    };
  };
  // The view check looks at `source`, which differs from `record` only if the caller passes it.
  // `lend` gets each copy that is built, because a copy no longer has the identity of its view.
  const packRecord = (record, source = record) => {
    const items = Object.keys(record).map((key) => [key, take(record[key])]);
    return {
      unpack(runtime) {
        const copy = runtime.createObject();
        for (const [key, item] of items) copy[key] = item.unpack(runtime);
        if (renderer.isView(source)) renderer.lend(source, copy);
        return copy;
      },
    };
  };
  const packSet = (values) => {
    const list = packList(values);
    return { unpack: (runtime) => new runtime.globals.Set(list.unpack(runtime)) };
  };
  const packMap = (keys, values) => {
    const lists = [packList(keys), packList(values)];
    return {
      unpack(runtime) {
        const [names, items] = lists.map((list) => list.unpack(runtime));
        const map = new runtime.globals.Map();
        names.forEach((name, index) => void map.set(name, items[index]));
        return map;
      },
    };
  };
  const packFunction = (home, call) => {
    // At home the function comes back as itself. The other runtime gets a reference, which can't
    // be called; on the animation thread `_scheduleRemoteFunctionOnJS` turns it into a call.
    const parcel = { call, unpack: (runtime) => (runtime === home ? call : hand(runtime, parcel)) };
    return parcel;
  };
  const packWorklet = (worklet) => {
    const record = packRecord(worklet);
    const parcel = once((runtime) => runtime.globals.__valueUnpacker(record.unpack(runtime), 'Worklet'));
    // `run` looks for this mark and refuses parcels without it.
    return { isWorklet: true, ...parcel };
  };
  const packInitializer = (initializer) => {
    const record = packRecord(initializer);
    return once((runtime) => runtime.globals.__valueUnpacker(record.unpack(runtime), 'Handle'));
  };
  // The bytes are copied at each `unpack`, not during packing, so the sides share no memory, but a
  // change to `buffer` in between still shows.
  const packBuffer = (buffer) => ({
    unpack(runtime) {
      const copy = new runtime.globals.Uint8Array(buffer.byteLength);
      copy.set(new Uint8Array(buffer));
      return copy.buffer;
    },
  });
  // Remembers one result for each runtime, so a value unpacked twice is the same object there. A
  // result of `null` or `undefined` isn't remembered and is unpacked again.
  const once = (unpack) => {
    const made = new Map();
    return { unpack: (runtime) => made.get(runtime) ?? made.set(runtime, unpack(runtime)).get(runtime) };
  };
  const keep = (parcel, isKept) => (isKept === true ? once(parcel.unpack) : parcel);

  const pack = (runtime, value, isKept) => {
    if (value === null || !['object', 'function'].includes(typeof value)) return packValue(value);
    // The order of the checks matters from here on. A reference would otherwise be packed as a
    // record, and a worklet, which is a function too, would become a plain function that `run`
    // refuses.
    if (parcels.has(value)) return parcels.get(value);
    if (value.__workletHash !== undefined) return packWorklet(value);
    if (value.__init !== undefined) return packInitializer(value);
    if (typeof value === 'function') return packFunction(runtime, value);
    if (Array.isArray(value)) return keep(packList(value), isKept);
    // `instanceof ArrayBuffer` would miss a buffer from the other context, whose constructor is a
    // different one.
    if (Object.prototype.toString.call(value) === '[object ArrayBuffer]') return packBuffer(value);
    return keep(packRecord(value), isKept);
  };

  const run = (parcel) => {
    if (!parcel.isWorklet) throw new Error('Only worklets run on the animation thread.');
    try {
      // The worklet gets no arguments. If it throws and `fail` returns, the result is `undefined`,
      // which `take` accepts.
      return parcel.unpack(own)();
    } catch (error) {
      fail(`On the animation thread: ${error.stack ?? error}`);
    }
  };

  /** A value that lives on the animation thread. The main thread reaches it through a "guest" object. */
  const createShared = (id, initial, _isNow, decorateHost, decorateGuest) => {
    // The host is built once, when it is first unpacked on the animation thread, whatever `_isNow`
    // says. A guest gets a reference to the same parcel, so both sides lead to one value.
    const host = once(() =>
      own.globals.__shareableHostUnpacker(initial.unpack(own), decorateHost.unpack(own)),
    );
    const parcel = {
      unpack: (runtime) =>
        runtime === own
          ? host.unpack(own)
          : runtime.globals.__shareableGuestUnpacker(
              id,
              hand(runtime, parcel),
              decorateGuest.unpack(runtime),
            ),
    };
    return parcel;
  };
  const createSynchronized = (value) => {
    // `value` is itself a parcel. The references lead to this one object, so once
    // `synchronizableSetBlocking` replaces `value`, both runtimes read the new one.
    const parcel = {
      value,
      unpack: (runtime) => runtime.globals.__synchronizableUnpacker(hand(runtime, parcel)),
    };
    return parcel;
  };

  // Each runtime needs its own proxy, because references and results have to be objects of the
  // runtime that calls.
  const createProxy = (runtime) => {
    const handing =
      (create) =>
      (...values) =>
        hand(runtime, create(...values));
    const simple = handing(packValue);
    return {
      createSerializable: (value, isKept) => hand(runtime, pack(runtime, value, isKept)),
      createSerializableBigInt: simple,
      createSerializableBoolean: simple,
      createSerializableHostObject: simple,
      createSerializableNull: () => simple(null),
      createSerializableNumber: simple,
      createSerializableString: simple,
      createSerializableUndefined: () => simple(undefined),
      createSerializableArray: handing((list, isKept) => keep(packList(list), isKept)),
      createSerializableFunction: handing((call) => packFunction(runtime, call)),
      createSerializableInitializer: handing(packInitializer),
      createSerializableMap: handing(packMap),
      createSerializableSet: handing(packSet),
      createSerializableObject: handing((record, isKept, source) => keep(packRecord(record, source), isKept)),
      createSerializableWorklet: handing(packWorklet),
      createShareable: handing((id, initial, isNow, host, guest) =>
        createShared(id, take(initial), isNow, take(host), take(guest)),
      ),
      createSynchronizable: handing((value) => createSynchronized(take(value))),
      synchronizableGetBlocking: (reference) => take(reference).value.unpack(runtime),
      synchronizableGetDirty: (reference) => take(reference).value.unpack(runtime),
      synchronizableSetBlocking(reference, value) {
        take(reference).value = take(value);
      },
      // Both contexts run on one JavaScript thread, so synchronous code between lock and unlock
      // can't be interrupted.
      synchronizableLock() {},
      synchronizableUnlock() {},
      scheduleOnUI: (worklet) => later(() => run(take(worklet))),
      // Runs at once, unlike `scheduleOnUI`. The worklet must return a reference or `undefined`,
      // which is then unpacked for the caller.
      runOnUISync: (worklet) => take(run(take(worklet))).unpack(runtime),
      runOnRuntimeSyncWithId: (_id, worklet) => take(run(take(worklet))).unpack(runtime),
      scheduleOnRuntimeWithId: (_id, worklet) => later(() => run(take(worklet))),
      reportFatalErrorOnJS: (message, stack) => fail(`On the animation thread: ${message}\n${stack}`),
      getStaticFeatureFlag: () => false,
      setDynamicFeatureFlag() {},
      getUIRuntimeHolder: runtime.createObject,
      getUISchedulerHolder: runtime.createObject,
    };
  };

  // There is room for one function: a new request replaces the previous one, and `draw` leaves it
  // in place.
  let drawFrame;
  function start() {
    const proxy = createProxy(own);
    Object.assign(own.globals, {
      global: own.globals,
      __RUNTIME_KIND: 2,
      __DEV__: false,
      _WORKLET: true,
      __workletsModuleProxy: proxy,
      performance: { now },
      requestAnimationFrame(draw) {
        drawFrame = draw;
      },
      _createSerializable: (value) => hand(own, pack(own, value)),
      // The new reference gets the existing parcel instead of a copy, so a later write is seen
      // through both.
      _createSerializableSynchronizable: (value) => hand(own, take(value)),
      _scheduleRemoteFunctionOnJS(reference, list) {
        const { call } = take(reference);
        // The arguments are unpacked as objects of the main context. Without a `list` the function
        // is called with none.
        later(() => call(...(list ? take(list).unpack(main) : [])));
      },
      _scheduleHostFunctionOnJS: (call) => fail(`A function of the animation thread was sent away: ${call}`),
    });
    for (const name of ['BigInt', 'Boolean', 'HostObject', 'Null', 'Number', 'String', 'Undefined']) {
      own.globals[`_createSerializable${name}`] = proxy[`createSerializable${name}`];
    }
    for (const name of ['Array', 'Function', 'Initializer', 'Object', 'Worklet']) {
      own.globals[`_createSerializable${name}`] = proxy[`createSerializable${name}`];
    }
    for (const name of ['Value', 'Synchronizable', 'ShareableHost', 'ShareableGuest', 'CustomSerializable']) {
      vm.runInContext(readUnpacker(`${name}Unpacker`), context);
    }
  }

  /** Adds the functions that the animation library expects on its thread. */
  function startAnimations() {
    Object.assign(own.globals, {
      _getAnimationTimestamp: now,
      _updateProps(changes) {
        // JSON turns the other runtime's objects into objects of this one.
        for (const { shadowNodeWrapper, updates } of changes) {
          renderer.animate(shadowNodeWrapper, JSON.parse(JSON.stringify(updates)));
        }
      },
      _measure: () => null,
      _dispatchCommand() {},
      _setGestureState: onGestureState,
    });
  }

  return {
    start,
    startAnimations,
    createProxy: () => createProxy(main),
    /** Passes an event of the phone to a listener on the animation thread. */
    tell(listener, time, event) {
      // The event is parsed with the context's own `JSON`, so the listener gets objects of its own
      // context. Unlike in `run`, an error of the listener reaches the caller.
      take(listener).unpack(own)(time, own.globals.JSON.parse(JSON.stringify(event)));
    },
    draw(time) {
      const draw = drawFrame;
      try {
        draw?.(time);
      } catch (error) {
        fail(`In a frame of the animation thread: ${error.stack ?? error}`);
      }
    },
  };
}
