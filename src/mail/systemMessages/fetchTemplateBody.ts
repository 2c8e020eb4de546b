import { locateContent } from '@/deployment/environment';
import { exchange } from '@/platform/exchange';
import { isAllowedTemplateBodyUrl, TEMPLATE_BODY_FETCH_TIMEOUT_MS } from './templateBody';

/**
 * Fetches the body of a system message; empty after any failure, so that the reader shows the message's own text. The
 * request tells the content host nothing about the account.
 */
export async function fetchTemplateBody(url: string): Promise<string> {
  if (!isAllowedTemplateBodyUrl(url)) return '';
  try {
    const { head, getText } = await exchange(locateContent(url), {
      isPublic: true,
      patienceMs: TEMPLATE_BODY_FETCH_TIMEOUT_MS,
    });
    return head.ok ? getText() : '';
  } catch {
    return '';
  }
}
