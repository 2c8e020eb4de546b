import { escapeHtml } from './escapeHtml';

/** What a page of foreign HTML may do: show pictures, styles, fonts and media, and run the scripts that we wrote. */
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

export type PagePolicy = Omit<typeof POLICY, 'script-src'>;

export interface PageScript {
  id?: string;
  /** Plain script text. Values travel in it as JSON. */
  code: string;
}

export interface SecurePage {
  /** From `createEmailCspNonce`. Whoever knows it can run scripts in this page. */
  nonce: string;
  title?: string;
  /** They run before the body is there, in front of every foreign text: none can swallow them. */
  scripts?: readonly PageScript[];
  /** Our own CSS; it stands behind the foreign head and so wins over rules of equal weight. */
  styles?: string;
  /** Directives that differ from the usual ones. */
  policy?: Partial<PagePolicy>;
  /** Foreign markup looks as its own attributes say, and nothing in it brings a style sheet or a font. */
  hasOwnStylesOnly?: boolean;
  viewport?: string;
  /** Attributes as they stand in the tag, cleaned and escaped. */
  htmlAttributes?: string;
  bodyAttributes?: string;
  /** A foreign document's own doctype, which decides how its tables are measured, and what its head held. Cleaned. */
  doctype?: string;
  head?: string;
  /** Cleaned HTML. */
  body: string;
}

/** Writes the document of every page that shows foreign HTML. */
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

/** A script takes its nonce away as it runs: a style sheet of a stranger's could read the attribute letter by letter. */
const HIDE_NONCE = "document.currentScript.removeAttribute('nonce');";

/** A value that holds a script's tag would end the script there; in a string, `\x3C` is the same letter. */
function writeScript({ id, code }: PageScript, nonce: string): string {
  const safeCode = code.replace(/<(?=\/?script|!--)/gi, '\\x3C');
  return `<script${id ? ` id="${escapeHtml(id)}"` : ''} nonce="${nonce}">${HIDE_NONCE}${safeCode}</script>`;
}
