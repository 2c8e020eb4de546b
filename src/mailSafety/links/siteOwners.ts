import { getRegistrableDomain, hasHostEnding, isFileName } from '../domains';

/** Well-known domains under which anyone can have a page. So each host there is a site of its own. */
const HOSTS_OF_ANYBODY: ReadonlySet<string> = new Set([
  ...['appspot.com', 'azurewebsites.net', 'blogspot.com', 'cloudfront.net', 'firebaseapp.com', 'github.io'],
  ...['gitlab.io', 'glitch.me', 'herokuapp.com', 'myshopify.com', 'netlify.app', 'onrender.com', 'pages.dev'],
  ...[
    'r2.dev',
    'surge.sh',
    'vercel.app',
    'web.app',
    'webflow.io',
    'weebly.com',
    'windows.net',
    'wixsite.com',
  ],
  ...['wordpress.com', 'workers.dev', 'amazonaws.com', 'googleapis.com', 'translate.goog'],
  ...['docs.google.com', 'drive.google.com', 'script.google.com', 'sites.google.com'],
]);

/** The most labels in the names above. A hostile host may have thousands. */
const MOST_LABELS = 3;

/** The same value for all hosts of one owner. */
export function getSite(host: string): string {
  const labels = host.split('.').slice(-MOST_LABELS);
  const isAnybodys = labels.some((_, first) => HOSTS_OF_ANYBODY.has(labels.slice(first).join('.')));
  return isAnybodys ? host : getRegistrableDomain(host);
}

/** Names of files that end like hosts. */
const USUAL_FILE =
  /^(?:authors|changelog|contributing|history|index|license|notes|readme|security|todo)\.md$|\.(?:mov|zip)$/;

/** Whether a text that looks like a host may be one. */
export const canBeHost = (name: string): boolean =>
  hasHostEnding(name) && !isFileName(name) && !USUAL_FILE.test(name);
