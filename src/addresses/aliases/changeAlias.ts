import { analytics } from '@/analytics';
import { type ChangeEnd, carryOut } from '@/api/changes';
import type { AppThunk } from '@/store/state';
import { type AliasChange, aliasApi } from './aliasApi';
import { askAddresses, refetchAddresses } from './refetchAddresses';

const { updateAlias, deleteAlias } = aliasApi.endpoints;

/** The addresses are read again before the promise resolves, so that lists show the change. */
export const changeAlias =
  (id: string, change: AliasChange): AppThunk<Promise<ChangeEnd>> =>
  (dispatch) =>
    carryOut({
      subjects: [`address: ${id}`],
      send: () => dispatch(updateAlias.initiate({ id, ...change }, { track: false })),
      holds: async () => {
        const addresses = await dispatch(askAddresses());
        const alias = addresses?.find((one) => one.id === id);
        const isHeld = Object.entries(change).every(
          ([name, value]) => alias && Reflect.get(alias, name) === value,
        );
        return addresses && isHeld;
      },
      whenDone: () => dispatch(refetchAddresses()),
    });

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
