import { APP_CDN } from '@/deployment/hosts';

/** A system message may name a body that lies on the service's content host, and nowhere else. */
export const TEMPLATE_BODY_ALLOWED_HOSTS: readonly string[] = [new URL(APP_CDN).hostname];
export const TEMPLATE_BODY_FETCH_TIMEOUT_MS = 10_000;
export const TEMPLATE_BODY_CACHE_TTL_SEC = 3600;

export function isAllowedTemplateBodyUrl(url: string): boolean {
  try {
    const { protocol, hostname } = new URL(url);
    return protocol === 'https:' && TEMPLATE_BODY_ALLOWED_HOSTS.includes(hostname);
  } catch {
    return false;
  }
}

/** The texts that the copy buttons of a body copy, by the id that the button names. */
export function extractTemplateCopyTargets(html: string | null | undefined): ReadonlyMap<string, string> {
  const targets = new Map<string, string>();
  if (!html) return targets;
  const startTag = /<template(?=[\s/>])/gi;
  const endTag = /<\/template\s*>/gi;
  while (startTag.exec(html)) {
    const tagEnd = html.indexOf('>', startTag.lastIndex);
    if (tagEnd === -1) break;
    const id = /\sid=(?:"([^"']+)"|'([^"']+)')/i.exec(html.slice(startTag.lastIndex, tagEnd));
    startTag.lastIndex = tagEnd + 1;
    if (!id) continue;
    endTag.lastIndex = tagEnd + 1;
    const end = endTag.exec(html);
    if (!end) break;
    const text = decodeReferences(stripTags(html.slice(tagEnd + 1, end.index))).trim();
    if (text) targets.set(id[1] ?? id[2] ?? '', text);
    startTag.lastIndex = endTag.lastIndex;
  }
  return targets;
}

/** Walks from tag to tag: a pattern would search the rest of the text again at every "<" that nothing closes. */
function stripTags(html: string): string {
  let text = '';
  let position = 0;
  while (position < html.length) {
    const start = html.indexOf('<', position);
    const end = start === -1 ? -1 : html.indexOf('>', start);
    if (end === -1) return text + html.slice(position);
    text += html.slice(position, start);
    position = end + 1;
  }
  return text;
}

const NAMED_CHARACTERS = new Map([
  ['amp', '&'],
  ['lt', '<'],
  ['gt', '>'],
  ['quot', '"'],
  ['apos', "'"],
  ['nbsp', ' '],
]);

const LAST_CODE_POINT = 0x10ffff;

function decodeReferences(text: string): string {
  const decode = (radix: number) => (reference: string, digits: string) => {
    const code = Number.parseInt(digits, radix);
    return code <= LAST_CODE_POINT ? String.fromCodePoint(code) : reference;
  };
  return text
    .replace(/&#x([0-9a-f]+);/gi, decode(16))
    .replace(/&#(\d+);/g, decode(10))
    .replace(
      /&(amp|lt|gt|quot|apos|nbsp);/gi,
      (_, name: string) => NAMED_CHARACTERS.get(name.toLowerCase())!,
    );
}
