import { useMemo } from 'react';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';
import { useForm } from '@/ui/forms';
import { useHaptics } from '@/ui/hooks';
import { showErrorToast, showSuccessToast } from '@/ui/toasts';
import type { AliasRecord } from '../../types';
import { changeAlias, removeHiddenAddress } from '../changeAlias';

/** Switches a hide-my-email address on and off, and deletes it. `close` takes its sheet away. */
export function useHiddenAddress(alias: AliasRecord, close: () => void) {
  const dispatch = useAppDispatch();
  const { triggerError, triggerMedium } = useHaptics();

  const record = useAppSelector(({ alias: { hideMyMail } }) => hideMyMail.find(({ id }) => id === alias.id));
  const isActive = (record ?? alias).active ?? true;
  const stored = useMemo(() => ({ active: isActive }), [isActive]);
  const status = useForm({
    initial: stored,
    stored,
    onSubmit: async ({ active }, isAwaited) => {
      const outcome = await dispatch(changeAlias(alias.id, { active }));
      if (outcome.kind === 'refused') showErrorToast(outcome.text ?? 'Failed to update address');
      if (outcome.kind !== 'changed') return;
      showSuccessToast('Hide-my-email has been updated');
      if (isAwaited()) close();
    },
  });

  const deletion = useForm({
    initial: {},
    onSubmit: async (_nothing, isAwaited) => {
      const outcome = await dispatch(removeHiddenAddress(alias.id));
      if (outcome === 'refused') {
        triggerError();
        showErrorToast('Something went wrong');
      }
      if (outcome !== 'changed') return;
      triggerMedium();
      showSuccessToast('The address is deleted for good');
      if (isAwaited()) close();
    },
  });
  const confirmDeletion = () =>
    VorlixAlert.alert(
      'Delete address?',
      "This address will be deleted for good and you'll stop receiving emails.",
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
