import { APP_PRODUCTION_HOSTNAME } from '@/deployment/hosts';

/** A display name with one of these claims to be the service. */
const SUSPICIOUS_NAME_MARKERS = ['vorlix mail', 'vorlixmail', APP_PRODUCTION_HOSTNAME];

const OFFICIAL_SENDER_ADDRESSES = new Set([
  ...['no-reply', 'support', 'abuse'].map((name) => `${name}@${APP_PRODUCTION_HOSTNAME}`),
  ...['no-reply', 'support'].map((name) => `${name}@stg.${APP_PRODUCTION_HOSTNAME}`),
]);

/** Whole domains: the payment provider writes about the service in its own name. */
const TRUSTED_SENDER_DOMAINS = new Set(['payments.example']);

interface Sender {
  name?: string;
  address?: string;
  email?: string;
}

/** Whether the sender poses as the service. */
export function checkEmailForSuspicious(sender: Sender | null | undefined): boolean {
  const name = (sender?.name ?? '').toLowerCase();
  const address = (sender?.address || sender?.email || '').toLowerCase();
  if (!name || !address) return false;
  if (!SUSPICIOUS_NAME_MARKERS.some((marker) => name.includes(marker))) return false;
  // Mail goes to the domain after the last at sign; a quoted local part may hold others.
  const domain = address.includes('@') ? address.slice(address.lastIndexOf('@') + 1) : '';
  return !OFFICIAL_SENDER_ADDRESSES.has(address) && !TRUSTED_SENDER_DOMAINS.has(domain);
}
