import { APP_PRODUCTION_HOSTNAME } from '@/deployment/hosts';
import { toPlainCharacters } from '@/html/plainCharacters';

/** Characters that look like a letter of the product's name at a glance. */
const LOOKALIKES = new Map(
  [...['aаα', 'eеε', 'iіıιl1ӏ|', 'mм', 'oоο0', 'pр', 'rг', 'vѵν', 'xхχ']].flatMap(
    ([letter = '', ...others]) => others.map((other) => [other, letter] as const),
  ),
);

/** Keeps the letters only and replaces lookalikes: "V0rIix - Mail" equals the product's name. */
const toGlance = (name: string): string =>
  Array.from(
    toPlainCharacters(name).toLowerCase().normalize('NFD'),
    (letter) => LOOKALIKES.get(letter) ?? letter,
  )
    .join('')
    .replace(/[^a-z\d]+/g, '');

/** A display name with one of these claims to be the service. */
const SUSPICIOUS_NAME_MARKERS = ['vorlix mail', APP_PRODUCTION_HOSTNAME].map(toGlance);

const OFFICIAL_SENDER_ADDRESSES = new Set([
  ...['no-reply', 'support', 'abuse'].map((name) => `${name}@${APP_PRODUCTION_HOSTNAME}`),
  ...['no-reply', 'support'].map((name) => `${name}@stg.${APP_PRODUCTION_HOSTNAME}`),
]);

/** Domains that may use the product's name: the payment provider writes about payments for it. */
const TRUSTED_SENDER_DOMAINS = new Set(['payments.example']);

/** Whether the sender poses as the service. */
export function checkEmailForSuspicious(
  sender: { name?: string; address?: string } | null | undefined,
): boolean {
  const name = toGlance(sender?.name ?? '');
  const address = (sender?.address ?? '').toLowerCase();
  if (!name || !address) return false;
  if (!SUSPICIOUS_NAME_MARKERS.some((marker) => name.includes(marker))) return false;
  // Mail goes to the domain after the last at sign; a quoted local part may hold others.
  const domain = address.includes('@') ? address.slice(address.lastIndexOf('@') + 1) : '';
  return !OFFICIAL_SENDER_ADDRESSES.has(address) && !TRUSTED_SENDER_DOMAINS.has(domain);
}
