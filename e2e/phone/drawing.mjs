const GIVEN = ['nativeID', 'accessible', 'elevation', 'shadowColor', 'onStartShouldSetResponder'];
const PAINTED = /Svg|WebView|Lottie|Gradient|Image|Progress/;

/** Whether the phone keeps the view's children inside it. It lays the children of other views beside them. */
const holdsChildren = ({ type }, props) =>
  type !== 'RCTView' ||
  props.collapsable === false ||
  ['box-only', 'none'].includes(props.pointerEvents) ||
  ['hidden', 'scroll'].includes(props.overflow) ||
  GIVEN.some((name) => props[name]) ||
  (props.opacity ?? 1) !== 1 ||
  (props.zIndex ?? null) !== null ||
  (props.importantForAccessibility ?? 'auto') !== 'auto' ||
  (props.transform ?? []).length > 0;

const isInk = (color) => typeof color === 'number' && color >>> 24 !== 0;

function intersect(a, b) {
  const [left, top] = [Math.max(a.left, b.left), Math.max(a.top, b.top)];
  const [right, bottom] = [Math.min(a.right, b.right), Math.min(a.bottom, b.bottom)];
  return right - left > 1 && bottom - top > 1 ? [{ left, top, right, bottom }] : [];
}

/**
 * Android draws a view with a higher elevation above its neighbours, whatever order React gives them. Returns each view
 * that is hidden in this way, behind the one that hides it.
 */
export function findHidden(roots, { getProps, getFrame, readText }) {
  const found = [];

  function compare(siblings) {
    const order = [...siblings].sort((a, b) => (a.props.zIndex ?? 0) - (b.props.zIndex ?? 0));
    for (const [place, upper] of order.entries()) {
      const isRaisedHigher = ({ props }) => (props.elevation ?? 0) > (upper.props.elevation ?? 0);
      for (const lower of order.slice(0, place).filter(isRaisedHigher)) {
        const isHidden = upper.ink.some((area) =>
          lower.ink.some((other) => intersect(area, other).length > 0),
        );
        if (isHidden) found.push([lower.view, upper.view]);
      }
    }
  }

  /** The native views that a React view becomes, each with the areas that it paints. */
  function mount(view, clip) {
    const props = getProps(view);
    const { seenLeft: left, seenTop: top, width, height } = getFrame(view);
    const seen = intersect({ left, top, right: left + width, bottom: top + height }, clip);
    const text = readText(view);
    const isPainted = PAINTED.test(view.type) || isInk(props.backgroundColor) || Boolean(text);
    const mounted = { view, props, ink: isPainted ? seen : [] };
    if (props.display === 'none' || props.opacity === 0) return [{ ...mounted, ink: [] }];
    if (text !== undefined || PAINTED.test(view.type)) return [mounted];

    const [inner] = ['hidden', 'scroll'].includes(props.overflow) ? seen : [clip];
    const children = inner ? view.children.flatMap((child) => mount(child, inner)) : [];
    if (!holdsChildren(view, props)) return [mounted, ...children];
    compare(children);
    return [{ ...mounted, ink: [...mounted.ink, ...children.flatMap(({ ink }) => ink)] }];
  }

  const everywhere = { left: -1e6, top: -1e6, right: 1e6, bottom: 1e6 };
  compare(roots.flatMap((view) => mount(view, everywhere)));
  return found;
}
