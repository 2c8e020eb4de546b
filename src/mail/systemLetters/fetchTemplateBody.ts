import { locateContent } from '@/deployment/environment';
import { isAllowedTemplateBodyUrl, TEMPLATE_BODY_FETCH_TIMEOUT_MS } from './templateBody';

/**
 * The body of a system message, or the empty text whatever goes wrong: the reader then shows the message's own text.
 * The content host learns nothing of the account.
 */
export async function fetchTemplateBody(url: string): Promise<string> {
  if (!isAllowedTemplateBodyUrl(url)) return '';
  const exchange = new AbortController();
  const timer = setTimeout(() => exchange.abort(), TEMPLATE_BODY_FETCH_TIMEOUT_MS);
  try {
    const response = await fetch(locateContent(url), {
      credentials: 'omit',
      signal: exchange.signal,
    });
    return response.ok ? await response.text() : '';
  } catch {
    return '';
  } finally {
    clearTimeout(timer);
  }
}
