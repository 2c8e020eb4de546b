// With `fetch` the layout library would fetch its own code. That starts a part of Node which fails when Node's globals
// are removed.
const { fetch } = globalThis;
delete globalThis.fetch;
const {
  default: Yoga,
  Align,
  Display,
  Edge,
  FlexDirection,
  Gutter,
  Justify,
  MeasureMode,
  Overflow,
  PositionType,
  Wrap,
} = await import('yoga-layout');
globalThis.fetch = fetch;

const config = Yoga.Config.create();
config.setUseWebDefaults(false);

/** The library's name for a value of a style: `FlexStart` for "flex-start". */
const member = (names, value) =>
  names[value.replace(/(^|-)(\w)/g, (_match, _dash, letter) => letter.toUpperCase())];

const KEYWORDS = {
  flexDirection: ['setFlexDirection', FlexDirection],
  justifyContent: ['setJustifyContent', Justify],
  alignItems: ['setAlignItems', Align],
  alignSelf: ['setAlignSelf', Align],
  alignContent: ['setAlignContent', Align],
  flexWrap: ['setFlexWrap', { Nowrap: Wrap.NoWrap, Wrap: Wrap.Wrap }],
  display: ['setDisplay', Display],
  overflow: ['setOverflow', Overflow],
  position: ['setPositionType', PositionType],
};
const SIZES = ['flex', 'flexGrow', 'flexShrink', 'flexBasis', 'aspectRatio']
  .concat(['width', 'height', 'minWidth', 'minHeight', 'maxWidth', 'maxHeight'])
  .map((name) => [name, `set${name[0].toUpperCase()}${name.slice(1)}`]);
const EDGES = [
  ['', Edge.All],
  ['Vertical', Edge.Vertical],
  ['Horizontal', Edge.Horizontal],
  ...['Top', 'Bottom', 'Left', 'Right', 'Start', 'End'].map((name) => [name, Edge[name]]),
];
const SIDES = [
  ['inset', Edge.All],
  ...['Top', 'Bottom', 'Left', 'Right', 'Start', 'End'].map((name) => [name.toLowerCase(), Edge[name]]),
];
const GAPS = [
  ['gap', Gutter.All],
  ['rowGap', Gutter.Row],
  ['columnGap', Gutter.Column],
];

const isGiven = (value) => value !== undefined && value !== null;

function applyStyle(box, style) {
  for (const [name, [setter, names]] of Object.entries(KEYWORDS)) {
    if (isGiven(style[name])) box[setter](member(names, style[name]));
  }
  for (const [name, setter] of SIZES) if (isGiven(style[name])) box[setter](style[name]);
  for (const [end, edge] of EDGES) {
    if (isGiven(style[`margin${end}`])) box.setMargin(edge, style[`margin${end}`]);
    if (isGiven(style[`padding${end}`])) box.setPadding(edge, style[`padding${end}`]);
    if (isGiven(style[`border${end}Width`])) box.setBorder(edge, style[`border${end}Width`]);
  }
  for (const [name, edge] of SIDES) if (isGiven(style[name])) box.setPosition(edge, style[name]);
  for (const [name, gutter] of GAPS) if (isGiven(style[name])) box.setGap(gutter, style[name]);
}

/** The average width of a character as a share of the font's size. No test depends on the exact place of a word. */
const LETTER_WIDTH = 0.5;

function measureText(text, { fontSize = 14, lineHeight = fontSize * 1.2, numberOfLines }, room) {
  const length = Math.max(1, text.length) * fontSize * LETTER_WIDTH;
  const lines = Math.min(numberOfLines || Number.POSITIVE_INFINITY, Math.ceil(length / room));
  return { width: Math.min(length, room), height: lines * lineHeight };
}

/** How far a transform moves a view from its place in the layout. */
function getShift(transform) {
  const steps = Array.isArray(transform) ? transform : [];
  const sum = (name) => steps.reduce((total, step) => total + (Number(step[name]) || 0), 0);
  return { x: sum('translateX'), y: sum('translateY') };
}

/**
 * Lays views out as a phone does, and passes the frame of each in the window to `onFrame`. `getProps` returns a view's
 * properties, `readText` the text of a paragraph.
 */
export function layOut(views, window, { getProps, readText, onFrame }) {
  const createBox = (view) => {
    const box = Yoga.Node.create(config);
    const props = getProps(view);
    applyStyle(box, props);
    const text = readText(view);
    if (text !== undefined) {
      box.setMeasureFunc((width, mode) =>
        measureText(text, props, mode === MeasureMode.Undefined ? Number.POSITIVE_INFINITY : width),
      );
    }
    return { view, box, children: text === undefined ? fill(box, view.children) : [] };
  };
  const fill = (box, children) =>
    children.map((view, index) => {
      const child = createBox(view);
      box.insertChild(child.box, index);
      return child;
    });
  const place = ({ view, box, children }, parent) => {
    const { left: x, top: y, width, height } = box.getComputedLayout();
    const shift = getShift(getProps(view).transform);
    const frame = { x, y, width, height, left: parent.left + x, top: parent.top + y };
    frame.seenLeft = parent.seenLeft + x + shift.x;
    frame.seenTop = parent.seenTop + y + shift.y;
    onFrame(view, frame);
    for (const child of children) place(child, frame);
  };

  const root = Yoga.Node.create(config);
  const children = fill(root, views);
  root.setWidth(window.width);
  root.setHeight(window.height);
  root.calculateLayout(window.width, window.height);
  for (const child of children) place(child, { left: 0, top: 0, seenLeft: 0, seenTop: 0 });
  root.freeRecursive();
}
