import { findHidden } from './drawing.mjs';
import { layOut } from './layout.mjs';
import { createNativeViews } from './nativeViews.mjs';

const PRIORITIES = { discrete: 2, default: 32 };

const SIZED_BY_FONT = ['RCTText', 'AndroidTextInput'];

/** The text that the layout measures: all of a paragraph, or the content of a field. */
function readText(view) {
  if (view.type === 'RCTRawText') return view.props.text;
  if (view.type === 'RCTText' || view.type === 'RCTVirtualText') return view.children.map(readText).join('');
  return view.type === 'AndroidTextInput' ? (view.props.text ?? view.props.placeholder ?? '') : undefined;
}

/**
 * The native half of React's renderer. It keeps the tree of views, lays it out after every change and reports frames.
 * React and the animation thread hold views as objects without properties. Only this file knows the view behind each.
 */
export function createRenderer({ window, later, report, webPages }) {
  let sendEvent = () => {};
  const roots = new Map();
  const views = new Map();
  const frames = new Map();
  /** The properties that the animation thread has set. They replace React's. */
  const animated = new Map();
  let isStale = false;
  let commits = 0;

  const hidden = new WeakMap();
  const reveal = (handle) => hidden.get(handle);
  const createView = (view) => {
    const handle = {};
    hidden.set(handle, view);
    return handle;
  };
  const clone = (handle, changes = {}, children = reveal(handle).children) => {
    const { props, ...view } = reveal(handle);
    // React sends null for a removed property.
    const kept = Object.entries({ ...props, ...changes }).filter(([, value]) => value !== null);
    return createView({ ...view, props: Object.fromEntries(kept), children: [...children] });
  };

  const getProps = (view) => ({ ...view.props, ...animated.get(view.tag) });

  function commit() {
    isStale = false;
    commits += 1;
    const before = new Map(frames);
    views.clear();
    frames.clear();
    const moved = [];
    layOut([...roots.values()].flat(), window, {
      getProps,
      readText,
      onFrame(view, frame) {
        views.set(view.tag, view);
        frames.set(view.tag, frame);
        const { x, y, width, height } = frame;
        const old = before.get(view.tag);
        const isMoved = !old || old.x !== x || old.y !== y || old.width !== width || old.height !== height;
        if (view.props.onLayout && isMoved) moved.push([view, { layout: { x, y, width, height } }]);
      },
    });
    for (const view of views.values()) nativeViews.show(view);
    later(() => {
      for (const [view, event] of moved) dispatch(view, 'topLayout', event);
    });
  }

  const told = new Set();
  const getName = (view) =>
    view.props.accessibilityLabel || readText(view) || view.children.map(getName).find(Boolean) || view.type;
  /**
   * Reports hidden views. This runs only when the test looks at the screen, because running it after every change would
   * be very slow.
   */
  function tellHidden() {
    const getFrame = ({ tag }) => frames.get(tag);
    for (const views of findHidden([...roots.values()].flat(), { getProps, getFrame, readText })) {
      const [upper, lower] = views.map(getName);
      const fault = `A phone draws "${upper}" over "${lower}", which has less elevation.`;
      if (!told.has(fault)) report(fault);
      told.add(fault);
    }
  }

  const inDrawingOrder = (children) =>
    [...children].sort((a, b) => (getProps(a).zIndex ?? 0) - (getProps(b).zIndex ?? 0));

  /**
   * The view that a finger touches at this place, behind the views that contain it. Like the phone, it asks the
   * children that were drawn last first.
   */
  function findTouched(x, y) {
    const search = (view) => {
      const { pointerEvents = 'auto', overflow } = getProps(view);
      const frame = frames.get(view.tag);
      if (!frame || pointerEvents === 'none') return undefined;
      const [left, top] = [x - frame.seenLeft, y - frame.seenTop];
      const isInside = left >= 0 && left < frame.width && top >= 0 && top < frame.height;
      if (!isInside && ['hidden', 'scroll'].includes(overflow)) return undefined;
      if (pointerEvents !== 'box-only') {
        for (const child of inDrawingOrder(view.children).reverse()) {
          const found = search(child);
          if (found) return [view, ...found];
        }
      }
      return isInside && pointerEvents !== 'box-none' ? [view] : undefined;
    };
    for (const view of [...roots.values()].flat().reverse()) {
      const found = search(view);
      if (found) return found;
    }
    return [];
  }

  let isTouched = false;
  let priority = PRIORITIES.default;
  /** Sends an event to React. React handles a single event at once, but events during a touch when it has time. */
  function dispatch(view, type, event = {}) {
    if (type === 'topTouchEnd') isTouched = false;
    priority = isTouched ? PRIORITIES.default : PRIORITIES.discrete;
    sendEvent(view.instance, type, { target: view.tag, ...event });
    priority = PRIORITIES.default;
    if (type === 'topTouchStart') isTouched = true;
  }
  const nativeViews = createNativeViews({
    ...{ later, webPages },
    isThere: ({ tag }) => views.has(tag),
    dispatch: (view, ...event) => views.has(view.tag) && dispatch(view, ...event),
  });

  const none = { x: 0, y: 0, width: 0, height: 0, left: 0, top: 0 };
  const getFrame = (handle) => frames.get(reveal(handle)?.tag) ?? none;
  const measurements = {
    measure(handle, answer) {
      const { x, y, width, height, left, top } = getFrame(handle);
      answer(x, y, width, height, left, top);
    },
    measureInWindow(handle, answer) {
      const { width, height, left, top } = getFrame(handle);
      answer(left, top, width, height);
    },
    measureLayout(handle, relativeTo, _fail, answer) {
      const [inner, outer] = [getFrame(handle), getFrame(relativeTo)];
      answer(inner.left - outer.left, inner.top - outer.top, inner.width, inner.height);
    },
    getBoundingClientRect(handle) {
      const { width, height, left, top } = getFrame(handle);
      return [left, top, width, height];
    },
    setNativeProps: (handle, props) => animate(handle, props),
  };

  function animate(handle, props) {
    const { tag } = reveal(handle);
    animated.set(tag, { ...animated.get(tag), ...props });
    isStale = true;
  }

  return {
    /** The object that React knows as `nativeFabricUIManager`. */
    manager: {
      ...measurements,
      createNode(tag, type, _root, props, instance) {
        const view = { tag, type, instance, props: { ...props }, children: [] };
        if (SIZED_BY_FONT.includes(type) && props.allowFontScaling !== false) {
          later(() =>
            report(`The text "${readText(view)}" grows with the phone's font, and its surroundings don't.`),
          );
        }
        return createView(view);
      },
      cloneNode: (handle) => clone(handle),
      cloneNodeWithNewChildren: (handle) => clone(handle, {}, []),
      cloneNodeWithNewProps: (handle, props) => clone(handle, props),
      cloneNodeWithNewChildrenAndProps: (handle, props) => clone(handle, props, []),
      appendChild(handle, child) {
        const [parent, view] = [reveal(handle), reveal(child)];
        if (view.type === 'RCTRawText' && !parent.type.includes('Text')) {
          report(`The text "${view.props.text}" stands outside a Text component.`);
        }
        parent.children.push(view);
        return handle;
      },
      createChildSet: () => [],
      appendChildToSet: (set, child) => void set.push(reveal(child)),
      completeRoot(root, set) {
        roots.set(root, set);
        commit();
      },
      registerEventHandler(handler) {
        sendEvent = handler;
      },
      findShadowNodeByTag_DEPRECATED: () => null,
      configureNextLayoutAnimation: (_config, onEnd) => later(onEnd),
      dispatchCommand(handle, name, values) {
        const view = reveal(handle);
        later(() => nativeViews.obey(view, name, values));
      },
      sendAccessibilityEvent() {},
      setIsJSResponder() {},
      unstable_DefaultEventPriority: PRIORITIES.default,
      unstable_DiscreteEventPriority: PRIORITIES.discrete,
      unstable_ContinuousEventPriority: 8,
      unstable_IdleEventPriority: 268435456,
      unstable_getCurrentEventPriority: () => priority,
    },
    /** The same measurements through React Native's DOM interface. */
    document: { ...measurements, linkRootNode: () => createView({ tag: 0 }) },
    /** The number of changes on the screen so far. */
    countCommits: () => commits,
    animate,
    /** Draws the changes of the animation thread since the last time. */
    redraw: () => isStale && commit(),
    dispatch,
    tellHidden,
    findTouched,
    nativeViews,
    isView: (value) => hidden.has(value),
    /** Lets another object stand for the same view, as when a handle is passed to the animation thread. */
    lend: (handle, copy) => void hidden.set(copy, reveal(handle)),
    listViews: () => [...views.values()],
    getText: readText,
    getFrameOf: ({ tag }) => frames.get(tag),
  };
}
