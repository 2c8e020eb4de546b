import { useMemo, useState } from 'react';
import { waitForEnd } from '@/api/changes';
import { FRESH_AND_LIVE } from '@/api/freshAnswers';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { useForm } from '@/ui/forms';
import { useHaptics } from '@/ui/hooks';
import { showErrorToast, showInfoToast, showSuccessToast } from '@/ui/toasts';
import type { AliasRecord } from '../../types';
import { type AliasChange, aliasApi } from '../aliasApi';
import { changeAlias } from '../changeAlias';
import { getServiceText } from '../serviceText';
import { useDeletedElsewhere } from '../useDeletedElsewhere';

interface AliasEditorOptions {
  /** Closes the sheet or screen. */
  close: () => void;
  isActive?: boolean;
  /** Asks the user to confirm the account, then calls `goOn`, or `takeBack` if the user cancels. */
  proveAccess?: (goOn: () => void, takeBack?: () => void) => void;
}

export type AliasEditor = ReturnType<typeof useAliasEditor>;

const readValues = ({ name, note, active }: AliasRecord) => ({
  name: name ?? '',
  note: note ?? '',
  active: active ?? true,
});

/** Edits one alias: the switch is sent at once, name and note when they are saved. */
export function useAliasEditor(
  alias: AliasRecord,
  { close, isActive, proveAccess = (goOn) => goOn() }: AliasEditorOptions,
) {
  const dispatch = useAppDispatch();
  const { triggerError, triggerSuccess } = useHaptics();
  aliasApi.endpoints.getAliases.useQuerySubscription(undefined, FRESH_AND_LIVE);
  const listed = useAppSelector(({ alias: { data } }) => data.find(({ id }) => id === alias.id));
  useDeletedElsewhere(listed !== undefined, close);
  const record = listed ?? alias;
  const stored = useMemo(() => readValues(record), [record]);
  const [isEditing, setEditing] = useState(false);
  const [isToggling, setToggling] = useState(false);

  /** True if the service has made the change. After a lost answer it waits until that is known. */
  const send = async (change: AliasChange, opened?: AliasRecord): Promise<boolean> => {
    const end = await waitForEnd(dispatch(changeAlias(alias.id, change, opened)), (say) =>
      showInfoToast(say('the alias was updated')),
    );
    if (end.kind === 'failed') {
      triggerError();
      showErrorToast(getServiceText(end.error) ?? 'Failed to update alias');
    }
    return end.kind === 'done';
  };

  const form = useForm({
    initial: { ...stored, active: isActive ?? stored.active },
    stored,
    check: ({ name }) => (name.trim() === '' ? { name: 'Username is required' } : {}),
    forgetsErrorsOnChange: true,
    onSubmit: async ({ name, note, active }, isAwaited) => {
      if (!(await send({ name, note: note || null, active }, record))) return;
      triggerSuccess();
      showSuccessToast('Alias has been updated');
      if (isAwaited()) setEditing(false);
    },
  });
  const { values, set } = form;

  const pressPill = () => {
    if (!isEditing) setEditing(true);
    // Without a name, don't ask for the password: the form shows what is missing.
    else if (values.name.trim() === '') void form.submit();
    else proveAccess(() => void form.submit());
  };

  const toggle = (active: boolean) => {
    set('active', active);
    if (isEditing) return;
    const takeBack = () => set('active', !active);
    proveAccess(async () => {
      setToggling(true);
      if (!(await send({ active }))) takeBack();
      setToggling(false);
    }, takeBack);
  };

  return { alias, form, isEditing, isToggling, pressPill, toggle };
}
