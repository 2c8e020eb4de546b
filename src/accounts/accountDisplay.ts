import type { DeviceAccount } from './types';

/** The two lines under which an account is listed. */
export function getAccountDisplay({ fullName, mainAddress, userId }: DeviceAccount): {
  name: string;
  address: string;
} {
  const localPart = mainAddress?.split('@')[0];
  return { name: fullName || localPart || 'Account', address: mainAddress || userId };
}
