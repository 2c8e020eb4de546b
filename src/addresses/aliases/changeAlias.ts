import { guardAccount } from '@/accounts/accountGuard';
import type { AppThunk } from '@/store/state';
import { type AliasChange, aliasApi } from './aliasApi';
import { refetchAddresses } from './refetchAddresses';
import { getServiceText } from './serviceText';

export type ChangeOutcome =
  | { kind: 'changed' }
  | { kind: 'refused'; text?: string }
  /** Another account is on screen by now. */
  | { kind: 'left' };

/** Resolves once the lists show the change. */
export const changeAlias =
  (id: string, change: AliasChange): AppThunk<Promise<ChangeOutcome>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const request = aliasApi.endpoints.updateAlias.initiate({ id, ...change }, { track: false });
    const { error } = await dispatch(request);
    if (!guard.isCurrent()) return { kind: 'left' };
    if (error) return { kind: 'refused', text: getServiceText(error) };
    await dispatch(refetchAddresses());
    return { kind: guard.isCurrent() ? 'changed' : 'left' };
  };
