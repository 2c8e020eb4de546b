import { useMemo, useState } from 'react';
import { FRESH_AND_LIVE } from '@/api/anew';
import { sayUnknown, tellEnd } from '@/api/changes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { useForm } from '@/ui/forms';
import { useHaptics } from '@/ui/hooks';
import { showErrorToast, showInfoToast, showSuccessToast } from '@/ui/toasts';
import type { AliasRecord } from '../../types';
import { type AliasChange, aliasApi } from '../aliasApi';
import { changeAlias } from '../changeAlias';
import { getServiceText } from '../serviceText';

interface AliasEditorOptions {
  isActive?: boolean;
  /** Lets a change go on once its author has proved to be the owner, or takes it back. */
  proveAccess?: (goOn: () => void, takeBack?: () => void) => void;
}

export type AliasEditor = ReturnType<typeof useAliasEditor>;

const readValues = ({ name, note, active }: AliasRecord) => ({
  name: name ?? '',
  note: note ?? '',
  active: active ?? true,
});

/** One alias under the user's hands: its switch acts at once, name and note when they are saved. */
export function useAliasEditor(
  alias: AliasRecord,
  { isActive, proveAccess = (goOn) => goOn() }: AliasEditorOptions = {},
) {
  const dispatch = useAppDispatch();
  const { triggerError, triggerSuccess } = useHaptics();
  // A name is saved together with the note and the state that another device may have changed.
  aliasApi.endpoints.getAliases.useQuerySubscription(undefined, FRESH_AND_LIVE);
  const record = useAppSelector(({ alias: { data } }) => data.find(({ id }) => id === alias.id)) ?? alias;
  const stored = useMemo(() => readValues(record), [record]);
  const [isEditing, setEditing] = useState(false);
  const [isToggling, setToggling] = useState(false);

  /** True once the change holds, however long that takes to find out. */
  const send = async (change: AliasChange): Promise<boolean> => {
    const end = await dispatch(changeAlias(alias.id, change));
    tellEnd(end, {
      failed: (error) => {
        triggerError();
        showErrorToast(getServiceText(error) ?? 'Failed to update alias');
      },
      unknown: () => showInfoToast(sayUnknown('the alias was updated')),
    });
    const { kind } = end.kind === 'unknown' ? await end.known : end;
    return kind === 'done';
  };

  const form = useForm({
    initial: { ...stored, active: isActive ?? stored.active },
    stored,
    check: ({ name }) => (name.trim() === '' ? { name: 'Username is required' } : {}),
    forgetsErrorsOnChange: true,
    onSubmit: async ({ name, note, active }, isAwaited) => {
      if (!(await send({ name, note: note || null, active }))) return;
      triggerSuccess();
      showSuccessToast('Alias has been updated');
      if (isAwaited()) setEditing(false);
    },
  });
  const { values, set } = form;

  const pressPill = () => {
    if (!isEditing) setEditing(true);
    // Without a name there is nothing to prove: the form says what is missing.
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
