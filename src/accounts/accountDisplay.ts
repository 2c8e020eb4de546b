import type { DeviceAccount } from './types';

/** The two lines that a list shows for an account. */
export function getAccountDisplay({ fullName, mainAddress, userId }: DeviceAccount): {
  name: string;
  address: string;
} {
  const localPart = mainAddress?.split('@')[0];
  return { name: fullName || localPart || 'Account', address: mainAddress || userId };
}
