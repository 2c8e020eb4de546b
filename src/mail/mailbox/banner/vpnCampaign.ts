import { openLink } from '@/accounts/leavingApp';
import { VPN_APP } from '@/deployment/hosts';
import { getElapsed } from '@/platform/clock';
import { type KeyValueStore, openKeyValueStore } from '@/platform/keyValueStore';

export const VPN_CAMPAIGN = 'vorlix_vpn_android_launch';

const PAUSE_MS = 3 * 24 * 60 * 60 * 1000;
const MAX_TAPS = 2;

/** The banner shows until the user first taps it, and once more after a pause. */
export function shouldShowVpnBanner(tapCount: number, lastTappedAt: number, now: number): boolean {
  return tapCount === 0 || (tapCount < MAX_TAPS && getElapsed(lastTappedAt, now) >= PAUSE_MS);
}

interface CampaignTaps {
  tapCount: number;
  lastTappedAt: number;
}

/** Belongs to the device, so signing out does not clear it. */
let store: KeyValueStore | undefined;
function getStore(): KeyValueStore {
  store ??= openKeyValueStore(`promo-banner-${VPN_CAMPAIGN}`);
  return store;
}

export function readTaps(): CampaignTaps {
  try {
    const taps = getStore();
    return {
      tapCount: taps.getNumber('tapCount') ?? 0,
      lastTappedAt: taps.getNumber('lastTappedAt') ?? 0,
    };
  } catch {
    return { tapCount: 0, lastTappedAt: 0 };
  }
}

export function countTap(now: number): CampaignTaps {
  const taps = { tapCount: readTaps().tapCount + 1, lastTappedAt: now };
  try {
    getStore().set('tapCount', taps.tapCount);
    getStore().set('lastTappedAt', taps.lastTappedAt);
  } catch (error) {
    console.warn('[VpnBanner] The tap could not be stored:', error);
  }
  return taps;
}

/** Opens the store application, or the store's web page where that is missing. */
export async function openVpnStorePage(): Promise<void> {
  const referrer = new URLSearchParams({
    utm_source: VPN_APP.referrerSource,
    utm_medium: 'in_app',
    utm_campaign: VPN_CAMPAIGN,
    utm_content: 'inbox_banner_v1',
  });
  const query = `id=${VPN_APP.packageId}&referrer=${encodeURIComponent(String(referrer))}`;
  try {
    await openLink(`market://details?${query}`);
  } catch {
    // On a phone without a browser nothing can open the store.
    await openLink(`https://play.google.com/store/apps/details?${query}`).catch(() => {});
  }
}
