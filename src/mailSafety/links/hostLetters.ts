import { toASCII, toUnicode } from 'punycode/punycode.js';

/** Letters of other scripts that a reader takes for Latin ones. */
const TWINS: ReadonlyMap<string, string> = new Map(
  Object.entries({
    a: 'аɑα',
    c: 'сϲ',
    d: 'ԁ',
    e: 'еҽ',
    g: 'ɡ',
    h: 'һհ',
    i: 'іıι',
    j: 'јϳ',
    k: 'кκĸ',
    l: 'ӏ',
    n: 'пոη',
    o: 'оοօσ',
    p: 'рρ',
    q: 'ԛ',
    r: 'г',
    s: 'ѕ',
    u: 'սυ',
    v: 'ѵν',
    w: 'ԝω',
    x: 'хχ',
    y: 'уγ',
  }).flatMap(([latin, twins]) => Array.from(twins, (twin) => [twin, latin] as const)),
);

const isPlain = (label: string) => /^[a-z\d-]*$/.test(label);

/** What a label says at a glance: `раураl` is "paypal", and `почта` remains itself. */
function toLabelAtAGlance(label: string): string {
  const latin = Array.from(label, (letter) => TWINS.get(letter) ?? letter).join('');
  return isPlain(latin) ? latin : label;
}

const mapLabels = (host: string, change: (label: string) => string) => host.split('.').map(change).join('.');

/** A host as somebody reads it who expects a familiar one. */
export const toHostAtAGlance = (host: string): string => mapLabels(host, toLabelAtAGlance);

/** With every label that holds other letters than a to z written out of them, so that nothing in it can pass for another. */
export const toPlainHost = (host: string): string => toASCII(host);

/** A host in its own letters; a label that is no such thing stays as it is. */
export function toOwnLetters(host: string): string {
  return mapLabels(host, (label) => {
    try {
      return toUnicode(label);
    } catch {
      return label;
    }
  });
}

/** Latin letters beside Greek, Cyrillic or Armenian ones: nobody's language is written so. */
const isMixed = (label: string) => /[a-z]/.test(label) && /[\u0370-\u058f]/.test(label);

/** Marks below or through a letter are easily overlooked, and few languages have them. */
const HAS_FAINT_MARKS = /[\u0180-\u036f\u1e00-\u1eff]/;

/**
 * Whether letters beyond a to z could pass for others. `münchen.de` and `почта.рф` are what they say, as browsers see it
 * too; a label that can't be decoded is never honest.
 */
export function canImitate(host: string): boolean {
  const labels = toOwnLetters(host).split('.');
  const isForeignEnding = !isPlain(labels.at(-1)!);
  return labels.some((label) => {
    if (isPlain(label)) return label.startsWith('xn--');
    if (isMixed(label) || HAS_FAINT_MARKS.test(label)) return true;
    return !isForeignEnding && isPlain(toLabelAtAGlance(label));
  });
}
