/*
 * Holds the state and the actions behind the sheet of one address. Two separate forms send the
 * changes, one for the status and one for the deletion, and each reports its end with a toast. The
 * sheet is closed after a success, and also when the record disappears from the store for another
 * reason.
 */
import { useMemo } from 'react';
import { tellEnd } from '@/api/changes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';
import { useForm } from '@/ui/forms';
import { useHaptics } from '@/ui/hooks';
import { showErrorToast, showInfoToast, showSuccessToast } from '@/ui/toasts';
import type { AliasRecord } from '../../types';
import { changeAlias, removeHiddenAddress } from '../changeAlias';
import { getServiceText } from '../serviceText';
import { useDeletedElsewhere } from '../useDeletedElsewhere';

/** Switches a hide-my-email address on and off, and deletes it. `close` closes its sheet. */
export function useHiddenAddress(alias: AliasRecord, close: () => void) {
  const dispatch = useAppDispatch();
  const { triggerError, triggerMedium } = useHaptics();

  // `alias` is the record the sheet was opened with and can grow old. The current one is looked up
  // by id, and it is undefined once the address has left the store.
  const record = useAppSelector(({ alias: { hideMyMail } }) => hideMyMail.find(({ id }) => id === alias.id));
  // Without a current record the one passed in still gives a value, and a record without the flag
  // counts as active.
  const isActive = (record ?? alias).active ?? true;
  // Memoized so that the form gets a new object only when the flag itself changes, not on each
  // render.
  const stored = useMemo(() => ({ active: isActive }), [isActive]);
  const status = useForm({
    initial: stored,
    stored,
    onSubmit: async ({ active }, isAwaited) => {
      const end = await dispatch(changeAlias(alias.id, { active }));
      await tellEnd(end, {
        done: () => {
          showSuccessToast('Hide-my-email has been updated');
          // `isAwaited` is asked after the request has ended, so a late answer doesn't close the
          // sheet when nobody waits for it any more. The toast appears in both cases.
          if (isAwaited()) close();
        },
        failed: (error) => showErrorToast(getServiceText(error) ?? 'Failed to update address'),
        unknown: (say) => showInfoToast(say('the address was updated')),
      });
    },
  });

  // A form without fields, used for its `submit` and its pending state.
  const deletion = useForm({
    initial: {},
    onSubmit: async (_nothing, isAwaited) => {
      const end = await dispatch(removeHiddenAddress(alias.id));
      await tellEnd(end, {
        done: () => {
          triggerMedium();
          showSuccessToast('The address is deleted for good');
          if (isAwaited()) close();
        },
        failed: () => {
          triggerError();
          showErrorToast('Something went wrong');
        },
        unknown: (say) => showInfoToast(say('the address was deleted')),
      });
    },
  });
  useDeletedElsewhere(record !== undefined, () => {
    // After a deletion here the sheet closes when the result is known.
    if (!deletion.isPending) close();
  });
  const confirmDeletion = () =>
    VorlixAlert.alert(
      'Delete address?',
      "This address will be deleted for good and you'll stop receiving emails. Encrypted emails sent to it will only open on devices where you are signed in now, until you sign out.",
      [
        { text: 'Cancel', style: 'cancel' },
        { text: 'Delete', style: 'destructive', onPress: () => void deletion.submit() },
      ],
    );

  return {
    status,
    isChanged: status.values.active !== isActive,
    isDeleting: deletion.isPending,
    confirmDeletion,
  };
}
