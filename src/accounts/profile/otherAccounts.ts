import { MAX_ACCOUNTS_PER_DEVICE, sortAccountsByAddedAt } from '../accountList';
import type { DeviceAccount } from '../types';

/** An account of an older version that has not learned its id can be neither listed nor counted. */
const isNamed = ({ userId }: DeviceAccount): boolean => userId !== '';

/** Those that the user can switch to, the oldest first. */
export function getOtherAccounts(
  accounts: readonly DeviceAccount[],
  activeUserId: string | null,
): DeviceAccount[] {
  return sortAccountsByAddedAt(accounts).filter(
    (account) => isNamed(account) && account.userId !== activeUserId,
  );
}

export function canAddAccount(accounts: readonly DeviceAccount[]): boolean {
  return accounts.filter(isNamed).length < MAX_ACCOUNTS_PER_DEVICE;
}
