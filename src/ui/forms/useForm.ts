import { useCallback, useEffect, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '../hooks';

export type FieldErrors<Values> = { readonly [Name in keyof Values]?: string };

type Names<Values, Kind> = { [Name in keyof Values]: Values[Name] extends Kind ? Name : never }[keyof Values];

interface FormOptions<Values> {
  initial: Values;
  /**
   * The values stored at present. Fields that the user hasn't touched follow them, because a change may arrive late,
   * from another device or from an earlier use of this form.
   */
  stored?: Values;
  /** Returns the error messages by field. A field without a message is valid. */
  check?: (values: Values) => FieldErrors<Values>;
  /**
   * Called with valid values, and not again before it has ended. Returns the errors that the service has found. After a
   * wait `isAwaited` tells whether the form is unchanged since it was sent: only then may it be closed.
   */
  onSubmit?: (
    values: Values,
    isAwaited: () => boolean,
    // biome-ignore lint/suspicious/noConfusingVoidType: most handlers return nothing
  ) => Promise<FieldErrors<Values> | void> | FieldErrors<Values> | void;
  /** Called when the user submits invalid values. A message may be outside the visible part of the form. */
  onWrong?: (errors: FieldErrors<Values>) => void;
  /** Hides a field's message as soon as the user types in the field, and not only at the next check. */
  forgetsErrorsOnChange?: boolean;
  /** After the first submission, checks the values at each change. */
  checksAgainOnChange?: boolean;
  /** Checks each field when the user leaves it, and not only at submission. */
  checksOnBlur?: boolean;
}

const NO_ERRORS = {};

/**
 * The values, error messages and pending state of a form. The form ignores an answer that arrives after it was closed
 * or reset, or after the account has changed. Anything else that `onSubmit` does with the answer, it must guard itself.
 */
export function useForm<Values extends object>({
  initial,
  stored,
  check,
  onSubmit,
  onWrong,
  forgetsErrorsOnChange = false,
  checksAgainOnChange = false,
  checksOnBlur = false,
}: FormOptions<Values>) {
  const { getState } = useStore<StoreState>();
  const [values, setValues] = useState(initial);
  const [errors, setErrors] = useState<FieldErrors<Values>>(NO_ERRORS);
  const [isPending, setPending] = useState(false);
  /** Current before React has drawn the change: a second tap may come earlier. */
  const latest = useRef(values);
  const attempt = useRef<object>(undefined);
  const wasSent = useRef(false);

  const endAttempt = useCallback(() => {
    attempt.current = undefined;
  }, []);
  useEffect(() => endAttempt, [endAttempt]);

  const checkField = useStableCallback((name: keyof Values) => {
    const error = check?.(latest.current)[name];
    setErrors((before) => ({ ...before, [name]: error }));
  });

  const set = useStableCallback(<Name extends keyof Values>(name: Name, value: Values[Name]) => {
    latest.current = { ...latest.current, [name]: value };
    setValues(latest.current);
    if (checksAgainOnChange && wasSent.current) checkField(name);
    else if (forgetsErrorsOnChange)
      setErrors(({ [name]: _gone, ...others }) => others as FieldErrors<Values>);
  });

  const known = useRef(stored);
  useEffect(() => {
    const before = known.current;
    known.current = stored;
    if (!before || !stored || before === stored) return;
    for (const name of Object.keys(stored) as (keyof Values)[]) {
      const isUntouched = latest.current[name] === before[name];
      if (isUntouched && stored[name] !== before[name]) set(name, stored[name]);
    }
  }, [stored, set]);

  const reset = useStableCallback((next: Values = initial) => {
    endAttempt();
    wasSent.current = false;
    latest.current = next;
    setValues(next);
    setErrors(NO_ERRORS);
    setPending(false);
  });

  const submit = useStableCallback(async () => {
    if (attempt.current) return;
    wasSent.current = true;
    const wrong = check?.(latest.current) ?? NO_ERRORS;
    setErrors(wrong);
    if (Object.values(wrong).some(Boolean)) {
      onWrong?.(wrong);
      return;
    }

    const own = {};
    const account = getState().user.activeUserId;
    const isAwaited = () =>
      attempt.current === own && (account === null || getState().user.activeUserId === account);
    attempt.current = own;
    setPending(true);
    try {
      const refused = await onSubmit?.(latest.current, isAwaited);
      if (refused && isAwaited()) setErrors(refused);
    } finally {
      if (attempt.current === own) {
        endAttempt();
        setPending(false);
      }
    }
  });

  /** The properties of a text field: `<Input {...form.field('name')} />`. */
  const field = <Name extends Names<Values, string>>(name: Name) => ({
    value: values[name] as string,
    error: errors[name],
    onChangeText: (text: string) => set(name, text as Values[Name]),
    onBlur: checksOnBlur ? () => checkField(name) : undefined,
  });

  return { values, errors, isPending, field, set, setErrors, reset, submit };
}
