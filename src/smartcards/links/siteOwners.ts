import { getRegistrableDomain } from '@/smartcards/domains';

/** Well-known names under which anybody can have a page: each of their hosts speaks for itself alone. */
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

/** Two hosts of one owner have the same site. */
export function getSite(host: string): string {
  const labels = host.split('.');
  const isAnybodys = labels.some((_, first) => HOSTS_OF_ANYBODY.has(labels.slice(first).join('.')));
  return isAnybodys ? host : getRegistrableDomain(host);
}
