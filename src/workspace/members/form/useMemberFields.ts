import { type ComponentRef, useRef } from 'react';
import type { TextInput } from 'react-native';
import type { FieldErrors } from '@/ui/forms';
import type { MemberFormValues } from './memberForm';

type Field = ComponentRef<typeof TextInput>;

/** The text fields of a member, from top to bottom. */
export function useMemberFields() {
  const fields = {
    name: useRef<Field>(null),
    username: useRef<Field>(null),
    contactEmail: useRef<Field>(null),
  };
  const focusWrong = (errors: FieldErrors<MemberFormValues>) => {
    // Whoever is typing again by now goes on.
    if (Object.values(fields).some(({ current }) => current?.isFocused())) return;
    const wrong = (Object.keys(fields) as (keyof typeof fields)[]).find((name) => errors[name]);
    if (wrong) fields[wrong].current?.focus();
  };
  return {
    ...fields,
    /**
     * The button that sends them stands far below: a message alone may be out of sight. A field that was sent by the
     * return key loses the focus only after that.
     */
    showWrong: (errors: FieldErrors<MemberFormValues>) => void setTimeout(focusWrong, 0, errors),
  };
}
