import { guardAccount } from '@/accounts/accountGuard';
import { analytics } from '@/analytics';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { type AliasChange, aliasApi } from './aliasApi';
import { refetchAddresses } from './refetchAddresses';
import { getServiceText } from './serviceText';

export type ChangeOutcome =
  | { kind: 'changed' }
  | { kind: 'refused'; text?: string }
  /** Another account is on screen by now. */
  | { kind: 'left' };

const { updateAlias, deleteAlias } = aliasApi.endpoints;

/** Resolves once the lists show the change. When its answer was lost, they tell whether it arrived. */
export const changeAlias =
  (id: string, change: AliasChange): AppThunk<Promise<ChangeOutcome>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { error } = await dispatch(updateAlias.initiate({ id, ...change }, { track: false }));
    if (!guard.isCurrent()) return { kind: 'left' };
    const refusal = { kind: 'refused', text: error && getServiceText(error) } as const;
    if (error && !isOutage(error as Partial<ApiError>)) return refusal;

    const isRead = await dispatch(refetchAddresses());
    if (!guard.isCurrent()) return { kind: 'left' };
    const alias = getState().alias.data.find((one) => one.id === id);
    const isHeld =
      alias !== undefined &&
      Object.entries(change).every(([name, value]) => Reflect.get(alias, name) === value);
    return !error || (isRead && isHeld) ? { kind: 'changed' } : refusal;
  };

/** An address that has gone already, because an answer was lost or another device was faster, is deleted as well. */
export const removeHiddenAddress =
  (id: string): AppThunk<Promise<ChangeOutcome['kind']>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { error } = await dispatch(deleteAlias.initiate(id, { track: false }));
    const failure = error as Partial<ApiError> | undefined;
    if (!error) analytics.logAliasDeleted({ aliasType: 'hide_my_email' });
    if (!guard.isCurrent()) return 'left';
    if (failure && failure.status !== 404 && !isOutage(failure)) return 'refused';

    const isRead = await dispatch(refetchAddresses({ countsHidden: true }));
    if (!guard.isCurrent()) return 'left';
    const isListed = getState().alias.data.some((alias) => alias.id === id);
    return !error || (isRead && !isListed) ? 'changed' : 'refused';
  };
