import { escapeHtml } from './escapeHtml';

/**
 * The policy for pages with foreign HTML: they may load pictures, styles, fonts and media, and run only our own
 * scripts.
 */
const POLICY = {
  'default-src': "'none'",
  'script-src': '',
  'style-src': "'unsafe-inline' https:",
  'img-src': 'data: cid: https: http:',
  'font-src': 'data: https:',
  'media-src': 'data: https:',
  'connect-src': "'none'",
  'form-action': "'none'",
  'base-uri': "'none'",
  'frame-src': "'none'",
  'object-src': "'none'",
};

type PagePolicy = Omit<typeof POLICY, 'script-src'>;

export interface PageScript {
  id?: string;
  /** The text of the script. Its values are inserted as JSON. */
  code: string;
}

interface SecurePage {
  /** From `createEmailCspNonce`. It must stay secret: a sender who knows it can run scripts in the page. */
  nonce: string;
  title?: string;
  /** Our scripts. They stand before all foreign text, so that no unclosed tag can swallow them. */
  scripts?: readonly PageScript[];
  /** Our own CSS. It follows the foreign styles and so wins over rules of the same weight. */
  styles?: string;
  /** Directives that replace those of the default policy. */
  policy?: Partial<PagePolicy>;
  /** Foreign markup may be styled only by attributes, not by style sheets or fonts of its own. */
  hasOwnStylesOnly?: boolean;
  viewport?: string;
  /** Attributes for the `html` tag, cleaned and escaped. */
  htmlAttributes?: string;
  bodyAttributes?: string;
  /**
   * The foreign document's doctype, which changes how browsers lay out tables, and the content of its head. Cleaned.
   */
  doctype?: string;
  head?: string;
  /** Cleaned HTML. */
  body: string;
}

/** Builds the document for every page that shows foreign HTML. */
export function buildSecurePage(page: SecurePage): string {
  const { nonce, title, scripts = [], styles, doctype = '<!DOCTYPE html>', hasOwnStylesOnly = false } = page;
  const ownStyles = { 'style-src-elem': `'nonce-${nonce}'`, 'font-src': "'none'", 'media-src': "'none'" };
  const policy = hasOwnStylesOnly ? { ...ownStyles, ...page.policy } : page.policy;
  const {
    viewport = 'width=device-width, initial-scale=1.0',
    htmlAttributes = '',
    bodyAttributes = '',
  } = page;
  return [
    doctype,
    `<html${htmlAttributes && ` ${htmlAttributes}`}>`,
    '<head>',
    `<meta http-equiv="Content-Security-Policy" content="${writePolicy(nonce, policy)}">`,
    `<meta name="viewport" content="${escapeHtml(viewport)}">`,
    '<meta charset="UTF-8">',
    '<meta name="color-scheme" content="light dark">',
    '<meta name="supported-color-schemes" content="light dark">',
    ...(title ? [`<title>${escapeHtml(title)}</title>`] : []),
    ...scripts.map((script) => writeScript(script, nonce)),
    ...(page.head ? [page.head] : []),
    ...(styles ? [`<style${hasOwnStylesOnly ? ` nonce="${nonce}"` : ''}>${styles}</style>`] : []),
    '</head>',
    `<body${bodyAttributes && ` ${bodyAttributes}`}>`,
    page.body,
    '</body>',
    '</html>',
  ].join('\n');
}

function writePolicy(nonce: string, changes: Partial<PagePolicy> = {}): string {
  const policy = { ...POLICY, ...changes, 'script-src': `'nonce-${nonce}'` };
  return Object.entries(policy)
    .map(([directive, sources]) => `${directive} ${sources}`)
    .join('; ');
}

/** Each script removes its own nonce: a foreign style sheet could read the attribute character by character. */
const HIDE_NONCE = "document.currentScript.removeAttribute('nonce');";

/** A `</script>` in a value would end the script. In a string `\x3C` stands for the same character. */
function writeScript({ id, code }: PageScript, nonce: string): string {
  const safeCode = code.replace(/<(?=\/?script|!--)/gi, '\\x3C');
  return `<script${id ? ` id="${escapeHtml(id)}"` : ''} nonce="${nonce}">${HIDE_NONCE}${safeCode}</script>`;
}
