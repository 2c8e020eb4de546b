import { type ComponentRef, useRef } from 'react';
import type { TextInput } from 'react-native';
import type { FieldErrors } from '@/ui/forms';
import type { MemberFormValues } from './memberForm';

type Field = ComponentRef<typeof TextInput>;

/** Refs of the text fields, from top to bottom. */
export function useMemberFields() {
  const fields = {
    name: useRef<Field>(null),
    username: useRef<Field>(null),
    contactEmail: useRef<Field>(null),
  };
  const focusWrong = (errors: FieldErrors<MemberFormValues>) => {
    // Don't take the focus from a field in which the user is typing.
    if (Object.values(fields).some(({ current }) => current?.isFocused())) return;
    const wrong = (Object.keys(fields) as (keyof typeof fields)[]).find((name) => errors[name]);
    if (wrong) fields[wrong].current?.focus();
  };
  return {
    ...fields,
    /**
     * Focuses the first field with an error, which may be scrolled out of sight. It waits for the next tick, because
     * the return key takes the focus away after sending.
     */
    showWrong: (errors: FieldErrors<MemberFormValues>) => void setTimeout(focusWrong, 0, errors),
  };
}
