import { locateContent } from '@/deployment/environment';
import { isAllowedTemplateBodyUrl, TEMPLATE_BODY_FETCH_TIMEOUT_MS } from './templateBody';

/**
 * Fetches the body of a system message; empty after any failure, so that the reader shows the message's own text. The
 * request tells the content host nothing about the account.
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
