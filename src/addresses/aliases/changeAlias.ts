import { guardAccount } from '@/accounts/accountGuard';
import { analytics } from '@/analytics';
import { type ChangeEnd, carryOut, notSent } from '@/api/changes';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { keepOthers } from '../keepOthers';
import type { AliasRecord } from '../types';
import { type AliasChange, aliasApi } from './aliasApi';
import { askAddresses, refetchAddresses } from './refetchAddresses';

const { updateAlias, deleteAlias } = aliasApi.endpoints;

/**
 * The addresses are read again before the promise resolves, so that lists show the change. `opened` is the address as
 * the form showed it: what the user didn't change of it stays as other devices have left it.
 */
export const changeAlias =
  (id: string, written: AliasChange, opened?: AliasRecord): AppThunk<Promise<ChangeEnd>> =>
  (dispatch, getState) => {
    const guard = guardAccount(getState);
    let change = written;
    const find = (addresses: readonly AliasRecord[] | null) => addresses?.find((one) => one.id === id);
    return carryOut({
      subjects: [`address: ${id}`],
      send: async () => {
        if (opened) {
          const addresses = await dispatch(askAddresses());
          if (!addresses || !guard.isCurrent()) return notSent();
          change = keepOthers<AliasChange>(written, opened, find(addresses) ?? opened);
        }
        const answer = await dispatch(updateAlias.initiate({ id, ...change }, { track: false }));
        // Another device has deleted it: it must leave the lists.
        if ((answer.error as Partial<ApiError> | undefined)?.status === 404) await dispatch(askAddresses());
        return answer;
      },
      holds: async () => {
        const addresses = await dispatch(askAddresses());
        const alias = find(addresses);
        const isHeld = Object.entries(change).every(
          ([name, value]) => alias && Reflect.get(alias, name) === value,
        );
        return addresses && isHeld;
      },
      whenDone: () => dispatch(refetchAddresses()),
    });
  };

/** Succeeds also if another device has deleted the address already. */
export const removeHiddenAddress =
  (id: string): AppThunk<Promise<ChangeEnd>> =>
  (dispatch) =>
    carryOut({
      // The auto-reply may name this address: the two changes are sent one after the other.
      subjects: [`address: ${id}`, 'auto-reply'],
      send: () => dispatch(deleteAlias.initiate(id, { track: false })),
      holds: async () => {
        const addresses = await dispatch(askAddresses());
        return addresses && !addresses.some((alias) => alias.id === id);
      },
      whenRepeated: [404],
      whenDone: () => {
        analytics.logAliasDeleted({ aliasType: 'hide_my_email' });
        return dispatch(refetchAddresses({ countsHidden: true }));
      },
    });
