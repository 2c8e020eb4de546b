import { useEffect, useRef } from 'react';
import { OUTAGE_TEXT } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { APP_PRODUCTION_HOSTNAME } from '@/deployment/hosts';
import { ADDRESS_KEYBOARD } from '@/platform/keyboardFocus';
import { useAppDispatch } from '@/store/hooks';
import { Button } from '@/ui/controls';
import { useForm } from '@/ui/forms';
import { EmailInput } from '@/ui/inputs';
import { userApi } from '../../userApi';
import { StepPage } from '../../wizard/StepPage';
import { validateUsername } from '../validateUsername';

const TAKEN = 'Sorry, this username is already taken. Choose a different one';

/** Other statuses are failures of the network or the service, and say nothing about the name. */
const isRefusal = ({ status }: Partial<ApiError>) => status === 409 || status === 400;

const toUsername = (text: string) => text.replace(/@.*/s, '').trim().toLowerCase();

interface EmailStepProps {
  /** The complete address, or what the user has typed of it. */
  email: string;
  onEmailChange: (username: string) => void;
  onNext: (email: string) => void;
}

export function EmailStep({ email, onEmailChange, onNext }: EmailStepProps) {
  const dispatch = useAppDispatch();
  /** The name in the field now; null after the user left the step. */
  const typed = useRef<string>(null);
  const { values, field, submit, isPending } = useForm({
    initial: { username: toUsername(email) },
    check: ({ username }) => ({ username: validateUsername(username) }),
    onSubmit: async ({ username }) => {
      const { error } = await dispatch(
        userApi.endpoints.checkUsernameAvailabity.initiate({ username }, { track: false }),
      );
      // The user may have changed the name or left the step while the service was answering.
      if (typed.current !== username) return;
      if (error) return { username: isRefusal(error as Partial<ApiError>) ? TAKEN : OUTAGE_TEXT };
      onNext(`${username}@${APP_PRODUCTION_HOSTNAME}`);
    },
    forgetsErrorsOnChange: true,
  });
  const usernameField = field('username');
  useEffect(() => {
    typed.current = values.username;
    return () => {
      typed.current = null;
    };
  }, [values.username]);
  return (
    <StepPage
      title="Create a Vorlix Mail address"
      subtitle="You can use letters, numbers and periods"
      footer={<Button title="Submit" fullWidth loading={isPending} onPress={submit} />}
    >
      <EmailInput
        {...usernameField}
        onChangeText={(username) => {
          usernameField.onChangeText(username);
          onEmailChange(username);
        }}
        rewrite={toUsername}
        label="Your mail address"
        placeholder="e.g. anna.morris"
        autoFocus
        blurOnSubmit={false}
        {...ADDRESS_KEYBOARD}
        onSubmitEditing={submit}
        returnKeyType="next"
        spellCheck={false}
      />
    </StepPage>
  );
}
