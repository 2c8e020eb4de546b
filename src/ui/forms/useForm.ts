import { useCallback, useEffect, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';

export type FieldErrors<Values> = { readonly [Name in keyof Values]?: string };

type Names<Values, Kind> = { [Name in keyof Values]: Values[Name] extends Kind ? Name : never }[keyof Values];

interface FormOptions<Values> {
  initial: Values;
  /**
   * What is stored now: untouched fields follow it. A change can arrive late, from another device or from here before the
   * form was opened again.
   */
  stored?: Values;
  /** What is wrong with the values, by field. A field without a message is right. */
  check?: (values: Values) => FieldErrors<Values>;
  /**
   * Runs once at a time, with values that passed the check. Answers what the service found wrong with them.
   * `isAwaited` tells after a wait whether the form still stands as it was sent: only then may it be closed.
   */
  onSubmit?: (
    values: Values,
    isAwaited: () => boolean,
    // biome-ignore lint/suspicious/noConfusingVoidType: most submissions end without a word
  ) => Promise<FieldErrors<Values> | void> | FieldErrors<Values> | void;
  /** The form was sent, and the check found something: the message may stand out of sight. */
  onWrong?: (errors: FieldErrors<Values>) => void;
  /** A message goes with the next letter typed, not only with the next check. */
  forgetsErrorsOnChange?: boolean;
  /** Once the form was sent, each letter is judged as it is typed. */
  checksAgainOnChange?: boolean;
  /** Each field is judged as it is left, not only once the form is sent. */
  checksOnBlur?: boolean;
}

const NO_ERRORS = {};

/**
 * The values, messages and pending state of a form. An answer that comes after the form has gone, was reset or belongs
 * to another account changes nothing here: what `onSubmit` does with it besides is guarded by `onSubmit`.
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
  /** Ahead of what is drawn: a second tap comes before the first one shows. */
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

  /** What a text field takes: `<Input {...form.field('name')} />`. */
  const field = <Name extends Names<Values, string>>(name: Name) => ({
    value: values[name] as string,
    error: errors[name],
    onChangeText: (text: string) => set(name, text as Values[Name]),
    onBlur: checksOnBlur ? () => checkField(name) : undefined,
  });

  return { values, errors, isPending, field, set, setErrors, reset, submit };
}
