import { decodeAttribute } from './characterReferences';

/** Applies a message's style sheets to its elements, for quotes, which can't contain style sheets. */

export interface Declaration {
  property: string;
  value: string;
  isImportant: boolean;
}

/**
 * Properties that only change the look. Those that move text, load something or reach outside of the quote are missing.
 */
const KEPT_PROPERTY = new RegExp(
  `^(?:${[
    'background(?:-color)?|border(?:-(?:top|right|bottom|left))?(?:-(?:color|style|width|radius))?|border-(?:collapse|spacing)',
    'box-sizing|caption-side|clear|color|direction|display|float|font(?:-(?:family|size|style|variant|weight))?|height',
    'letter-spacing|line-height|list-style(?:-(?:position|type))?|margin(?:-(?:top|right|bottom|left))?|(?:max|min)-(?:height|width)',
    'opacity|overflow(?:-[xy]|-wrap)?|padding(?:-(?:top|right|bottom|left))?|table-layout|text-(?:align|decoration|transform)',
    'unicode-bidi|vertical-align|visibility|white-space|width|word-(?:break|spacing|wrap)',
  ].join('|')})$`,
);
/**
 * Refuses all functions except for colours and sums, because they may load something, and characters that could spell
 * them differently.
 */
const REFUSED_VALUE = /(?<!rgb|rgba|hsl|hsla|calc)\(|[\\<>{}@]|\/\*/i;
/** Negative lengths could move text over other text. */
const NEGATIVE = /(?:^|[\s(,])-[\d.]/;

const DECLARATION = /([a-z-]{3,30})\s*:\s*((?:[^;"'(]|"[^"]*"|'[^']*'|\((?:[^()]|\([^()]*\))*\))+)/gi;
/**
 * Background pictures and gradients are dropped, but light text needs a dark colour behind it. So their colour is kept.
 */
const GROUND = /^background(?:-image)?$/;
const GROUND_COLOR = /#[\da-f]{3,8}\b|\b(?:rgb|hsl)a?\([^()]*\)|\b(?:black|white)\b/i;
/** Longer values are dropped, because the patterns below may read a value several times. */
const LONGEST_VALUE = 300;

function readDeclarations(css: string): Declaration[] {
  const declarations: Declaration[] = [];
  for (const { 0: all, 1: name, 2: written, index } of css.matchAll(DECLARATION)) {
    const isWhole = (css[index + all.length] ?? ';') === ';';
    if (!isWhole || written!.length > LONGEST_VALUE) continue;
    const property = name!.toLowerCase();
    const [value = '', flag] = written!.split('!');
    const isImportant = /^\s*important/i.test(flag ?? '');
    const isRefused = !KEPT_PROPERTY.test(property) || REFUSED_VALUE.test(value) || NEGATIVE.test(value);
    if (!isRefused) declarations.push({ property, value: value.trim(), isImportant });
    const [color] = (isRefused && GROUND.test(property) && GROUND_COLOR.exec(value)) || [];
    if (color) declarations.push({ property: 'background-color', value: color, isImportant });
  }
  return declarations;
}

export const readStyleAttribute = (value: string) => readDeclarations(decodeAttribute(value));

export interface StyledElement {
  name: string;
  id: string;
  classes: readonly string[];
}

interface Compound {
  name: string;
  id: string;
  classes: readonly string[];
  /** Whether the compound before it must match the parent. */
  isChild: boolean;
}

interface Rule {
  compounds: readonly Compound[];
  weight: number;
  order: number;
  declarations: readonly Declaration[];
}

const MOST_RULES = 3000;
/** Comparisons for one message. A shop's newsletter needs about ten thousand. More would only block the phone. */
const MOST_COMPARISONS = 400_000;

/** The rules of a style sheet, without those for other screens and states. */
export class StyleSheet {
  private readonly rules = new Map<string, Rule[]>();
  private count = 0;
  private comparisons = 0;

  get isEmpty(): boolean {
    return this.count === 0;
  }

  add(css: string) {
    readRules(css, (selectors, declarations, group) => {
      if (!group && this.count < MOST_RULES) this.addRule(selectors, declarations);
    });
  }

  private addRule(selectors: string, css: string) {
    const declarations = readDeclarations(css);
    if (!declarations.length) return;
    for (const selector of selectors.split(',')) {
      const compounds = readSelector(selector.trim());
      if (!compounds || this.count >= MOST_RULES) continue;
      const { id, classes, name } = compounds.at(-1)!;
      const key = id ? `#${id}` : classes.length ? `.${classes[0]}` : name;
      const weight = compounds.reduce(
        (sum, one) => sum + (one.id ? 10_000 : 0) + one.classes.length * 100 + (one.name ? 1 : 0),
        0,
      );
      const rules = this.rules.get(key) ?? [];
      this.rules.set(key, rules);
      rules.push({ compounds, weight, order: this.count++, declarations });
    }
  }

  /** The declarations for an element with these ancestors, the weakest first. */
  find(element: StyledElement, around: readonly StyledElement[]): readonly Declaration[] {
    const found: Rule[] = [];
    const collect = (key: string) => {
      for (const rule of this.rules.get(key) ?? []) if (this.isMet(rule, element, around)) found.push(rule);
    };
    collect('');
    collect(element.name);
    for (const name of element.classes) collect(`.${name}`);
    if (element.id) collect(`#${element.id}`);
    if (found.length > 1) found.sort((a, b) => a.weight - b.weight || a.order - b.order);
    return found.length === 1 ? found[0]!.declarations : found.flatMap(({ declarations }) => declarations);
  }

  private isMet({ compounds }: Rule, element: StyledElement, around: readonly StyledElement[]): boolean {
    let wanted = compounds.length - 1;
    if (this.comparisons++ > MOST_COMPARISONS || !matches(element, compounds[wanted]!)) return false;
    let place = around.length;
    while (wanted > 0) {
      const { isChild } = compounds[wanted--]!;
      do {
        if (--place < 0 || this.comparisons++ > MOST_COMPARISONS) return false;
      } while (!matches(around[place]!, compounds[wanted]!) && !isChild);
      if (!matches(around[place]!, compounds[wanted]!)) return false;
    }
    return true;
  }
}

const matches = (element: StyledElement, { name, id, classes }: Compound) =>
  (!name || name === element.name) &&
  (!id || id === element.id) &&
  classes.every((one) => element.classes.includes(one));

function withoutComments(css: string): string {
  const parts = css.split('/*');
  const rest = parts.slice(1).map((part) => {
    const end = part.indexOf('*/');
    return end === -1 ? '' : part.slice(end + 2);
  });
  return [parts[0], ...rest].join(' ').replace(/<!--|-->/g, ' ');
}

/** `group` is the condition that the rule stands in, such as "@media print". Empty when there is none. */
type TakeRule = (selectors: string, declarations: string, group: string) => void;

export function readRules(css: string, take: TakeRule): void {
  const text = withoutComments(css);
  const groups: string[] = [];
  const brace = /[{}]/g;
  let place = 0;
  for (let found = brace.exec(text); found; found = brace.exec(text)) {
    const head = text.slice(place, found.index);
    const selectors = head.slice(head.lastIndexOf(';') + 1).trim();
    if (found[0] === '}') groups.pop();
    else if (selectors.startsWith('@')) groups.push(selectors);
    else {
      const end = text.indexOf('}', found.index);
      if (end === -1) return;
      take(selectors, text.slice(found.index + 1, end), groups.at(-1) ?? '');
      brace.lastIndex = end + 1;
    }
    place = brace.lastIndex;
  }
}

const COMPOUND = /^(\*|[a-z][a-z\d]*)?((?:[.#][\w-]+)*)$/i;
const LONGEST_SELECTOR = 200;

/** Undefined for selectors with more than names, ids, classes and ancestors. */
function readSelector(selector: string): Compound[] | undefined {
  if (selector.length > LONGEST_SELECTOR) return undefined;
  const parts = selector.replace(/\s*>\s*/g, ' >').split(/\s+/);
  const compounds: Compound[] = [];
  for (const part of parts) {
    const isChild = part.startsWith('>');
    const match = COMPOUND.exec(isChild ? part.slice(1) : part);
    if (!match?.[0]) return undefined;
    const [, name = '', signs = ''] = match;
    const marks = signs.split(/(?=[.#])/).filter(Boolean);
    compounds.push({
      name: name === '*' ? '' : name.toLowerCase(),
      id: marks.find((mark) => mark.startsWith('#'))?.slice(1) ?? '',
      classes: marks.filter((mark) => mark.startsWith('.')).map((mark) => mark.slice(1)),
      isChild,
    });
  }
  return compounds;
}
