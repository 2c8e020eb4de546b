import { toASCII, toUnicode } from 'punycode/punycode.js';

/** Characters of other scripts that look like Latin ones. */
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

/** A label as a hasty reader sees it: `раураl` is "paypal", and `почта` remains itself. */
function toLabelAtAGlance(label: string): string {
  const latin = Array.from(label, (character) => TWINS.get(character) ?? character).join('');
  return isPlain(latin) ? latin : label;
}

const mapLabels = (host: string, change: (label: string) => string) => host.split('.').map(change).join('.');

/** A host as a hasty reader sees it. */
export const toHostAtAGlance = (host: string): string => mapLabels(host, toLabelAtAGlance);

/**
 * A host as it is registered: labels with characters beyond a to z are encoded as `xn--…`, and so can't pass for
 * others.
 */
export const toPlainHost = (host: string): string => toASCII(host);

/** A host with its `xn--…` labels decoded. A label that can't be decoded stays as it is. */
export function toOwnCharacters(host: string): string {
  return mapLabels(host, (label) => {
    try {
      return toUnicode(label);
    } catch {
      return label;
    }
  });
}

/** Latin characters beside Greek, Cyrillic or Armenian ones. No language mixes them in a word. */
const isMixed = (label: string) => /[a-z]/.test(label) && /[\u0370-\u058f]/.test(label);

/** Characters with small marks, which are easily overlooked. Few languages have them. */
const HAS_FAINT_MARKS = /[\u0180-\u036f\u1e00-\u1eff]/;

/**
 * Whether characters beyond a to z in a host could pass for others. `münchen.de` and `почта.рф` can't, and browsers
 * agree. A label that can't be decoded always counts.
 */
export function canImitate(host: string): boolean {
  const labels = toOwnCharacters(host).split('.');
  const isForeignEnding = !isPlain(labels.at(-1)!);
  return labels.some((label) => {
    if (isPlain(label)) return label.startsWith('xn--');
    if (isMixed(label) || HAS_FAINT_MARKS.test(label)) return true;
    return !isForeignEnding && isPlain(toLabelAtAGlance(label));
  });
}
