import { APP_CDN } from '@/deployment/hosts';
import { getAttribute } from '@/html/characterReferences';
import { decodeHtmlEntities } from '@/html/htmlText';
import { MarkupReader } from '@/html/markup';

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
  const reader = new MarkupReader(html);
  let id: string | undefined;
  let text = '';
  let done = 0;
  while (reader.next()) {
    if (id) text += html.slice(done, reader.start);
    done = reader.end;
    if (reader.name !== 'template') continue;
    if (reader.kind === 'close') {
      const copied = decodeHtmlEntities(text).trim();
      if (id && copied) targets.set(id, copied);
      id = undefined;
      text = '';
    } else {
      id ||= getAttribute(reader, 'id');
    }
  }
  return targets;
}
