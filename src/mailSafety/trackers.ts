import { decodeAttribute, getAttribute } from '@/html/characterReferences';
import { MarkupReader } from '@/html/markup';
import { TextChanges } from '@/html/textChanges';
import { getUrlHost, parseAddress } from './domains';
import { findPhonePictures, HIDING_STYLE } from './phonePictures';

/** Pictures that tell the sender when and where a message was opened. */

export interface TrackerCount {
  count: number;
  /** Each host once, in the order of the message. */
  hosts: string[];
}

export interface TrackerScan extends TrackerCount {
  /** The message without the trackers. */
  html: string;
}

/** Any picture from these domains or their subdomains reports that the message was opened. */
const TRACKER_DOMAINS = [
  ...['bananatag.com', 'cirrusinsight.com', 'contactmonkey.com', 'didtheyreadit.com', 'getnotify.com'],
  ...['mailtag.io', 'mailtrack.io', 'mixmax.com', 'outreach.io', 'readnotify.com', 'salesloft.com'],
  ...['superhuman.com', 'yesware.com', 'google-analytics.com', 'doubleclick.net'],
];

const BEACON_PATTERNS = [
  /\/(?:wf\/open|trk\/open|track(?:ing)?\/open|open\.(?:gif|php|aspx|png)|[ot]\.gif|e\/o\/|e\/open|beacon|openrate)/i,
  /\/pixel(?:\.gif|\.png)?(?:[/?]|$)/i,
  /[?&](?:track(?:ing)?_?)?open=/i,
];

/** A browser treats `image` as `img`, and shows pictures from all of these. */
const PICTURES: ReadonlySet<string> = new Set(['img', 'image', 'source']);
const SOURCES = ['src', 'srcset', 'href', 'xlink:href'];

/** A picture is invisible up to this size, in pixels. */
const TINY = 3;

/** A picture in CSS. Within an attribute, its quotes may be written as character references. */
const STYLE_PICTURE = /url\(\s*["']?(?!data:)([^"'()\s]+)["']?\s*\)/gi;

export function stripTrackingPixels(html: string): TrackerScan {
  const changes = new TextChanges(html);
  const found = findTrackers(html, (start, end, replacement) => changes.replace(start, end, replacement));
  return { html: changes.finish(), ...found };
}

export function countTrackingPixels(html: string): TrackerCount {
  return findTrackers(html, () => {});
}

type OnTracker = (start: number, end: number, replacement: string) => void;

function findTrackers(html: string, onTracker: OnTracker): TrackerCount {
  const reader = new MarkupReader(html);
  const hosts: string[] = [];
  const add = (host: string, start: number, end: number, replacement = '') => {
    hosts.push(host);
    onTracker(start, end, replacement);
  };
  let phonePictures: ReadonlySet<number> | undefined;
  const isForPhones = ({ start }: MarkupReader) => {
    phonePictures ??= findPhonePictures(html);
    return phonePictures.has(start);
  };
  const hasStylePictures = /url\(/i.test(html);
  const searchStyle = (start: number, end: number) => {
    for (const { 0: found, 1: address = '', index } of html.slice(start, end).matchAll(STYLE_PICTURE)) {
      const source = readSource(decodeAttribute(address).replace(/^["']|["']$/g, ''));
      const place = start + index;
      if (source && isTracker(source)) add(source.host, place, place + found.length, 'none');
    }
  };
  while (reader.next()) {
    if (reader.kind !== 'open') continue;
    const host = PICTURES.has(reader.name) ? getTrackerHost(reader, isForPhones) : undefined;
    if (host) add(host, reader.start, reader.end);
    else if (hasStylePictures) {
      const style = reader.findAttribute('style');
      if (style) searchStyle(style.valueStart, style.valueEnd);
      if (reader.name === 'style' && reader.rawTextEnd !== -1) searchStyle(reader.end, reader.rawTextEnd);
    }
  }
  return { count: hosts.length, hosts: [...new Set(hosts)] };
}

/** The address of a picture. */
interface Source {
  host: string;
  /** Path and query. */
  path: string;
}

/**
 * Matches most addresses, with any number of slashes. `URL` reads the others as browsers do, but is slow on a phone.
 */
const PLAIN_ADDRESS = /^(?:https?:[\\/]*|[\\/]{2,})((?:[a-z\d-]+\.)+[a-z]+)((?:[/?][^\s\\#]*)?)$/i;

/**
 * The base for addresses without a host, which point into the message. With "https:" as the scheme, `https:a.example`
 * would lose its host.
 */
const MESSAGE = 'ftp://message.invalid';

function readSource(source: string): Source | undefined {
  const [, plainHost, path = ''] = PLAIN_ADDRESS.exec(source) ?? [];
  if (plainHost && !/\/\.|%2e/i.test(path)) return { host: plainHost.toLowerCase(), path };
  const address = source ? parseAddress(source, MESSAGE) : undefined;
  if (!address || !/^(?:https?|ftp):$/.test(address.protocol) || address.host === 'message.invalid')
    return undefined;
  return { host: getUrlHost(address.href) ?? '', path: address.pathname + address.search };
}

/** The addresses outside of the message from which a browser may load the picture. */
function readSources(image: MarkupReader): Source[] {
  return SOURCES.flatMap((name) => {
    const value = getAttribute(image, name) ?? '';
    return name === 'srcset' ? value.split(/[\s,]+/) : [value];
  }).flatMap((source) => readSource(source) ?? []);
}

type Test = (image: MarkupReader) => boolean;

function getTrackerHost(image: MarkupReader, isForPhones: Test): string | undefined {
  const sources = readSources(image);
  return (isUnseen(image, isForPhones) ? sources[0] : sources.find(isTracker))?.host;
}

const isTracker = ({ host, path }: Source): boolean =>
  TRACKER_DOMAINS.some((domain) => host === domain || host.endsWith(`.${domain}`)) ||
  BEACON_PATTERNS.some((pattern) => pattern.test(path));

function isUnseen(image: MarkupReader, isForPhones: Test): boolean {
  const sizes = [getSize(image, 'width'), getSize(image, 'height')].filter((size) => size !== undefined);
  if (sizes.some((size) => size > TINY)) return false;
  // A dot remains one, also when it is shown.
  if (sizes.some((size) => size > 0)) return true;
  const isHidden = sizes.length > 0 || HIDING_STYLE.test(getAttribute(image, 'style') ?? '');
  return isHidden && !isForPhones(image);
}

function getSize(image: MarkupReader, name: 'width' | 'height'): number | undefined {
  const declaration =
    name === 'width' ? /(?:^|[;\s])width\s*:\s*(\d+)px/i : /(?:^|[;\s])height\s*:\s*(\d+)px/i;
  const digits =
    /^\s*(\d+)/.exec(getAttribute(image, name) ?? '') ?? declaration.exec(getAttribute(image, 'style') ?? '');
  return digits ? Number(digits[1]) : undefined;
}
