/*
 * Defines what the sign-in, sign-up and recovery forms accept. Each form is one schema for all its
 * steps: rules made by `atStep` apply while `values.step` names that step, and those made by
 * `always` apply throughout. A later step's field therefore can't block an earlier one.
 */
import { isSeedPhrase } from '@/accounts/keys';
import { RECOVERY_FORM_ERRORS } from '@/accounts/loginIdentity';
import {
  EMPTY_FIELD,
  isStep,
  newPassword,
  PERSONAL_USERNAME_FORM,
  repeatedPassword,
  USERNAME_LENGTH,
} from './commonRules';
import {
  always,
  atStep,
  createFormSchema,
  maxLength,
  minLength,
  oneOf,
  required,
  trimmed,
} from './formSchema';

export const LoginValidationSchema = createFormSchema({
  step: isStep(
    'account',
    'email',
    'password',
    'method',
    'code',
    'phrase',
    'activate-password',
    'activate-info',
    'activate-seed',
    'invite-expired',
    'backup-code',
    'locked',
  ),
  username: atStep('email', required(EMPTY_FIELD)),
  password: atStep('password', ...trimmed(required(EMPTY_FIELD))),
  // A method that is present must be a listed one at any step. A missing one is refused at the
  // 'method' step alone.
  method: ({ step }) => [
    oneOf(['code', 'phrase', 'backup_code']),
    ...(step === 'method' ? [required('Method is required!')] : []),
  ],
  code: atStep('code', minLength(6, 'Code must be at least 6 characters'), required(EMPTY_FIELD)),
  phrases: atStep('phrase', required(RECOVERY_FORM_ERRORS.invalidSeedPhrase)),
  backupCode: always(),
});

export const RegisterValidationSchema = createFormSchema({
  step: isStep('name', 'email', 'password', 'phrase'),
  phraseView: always(required('View is required'), oneOf(['view', 'edit', 'cards'])),
  firstName: atStep(
    'name',
    ...trimmed(required(EMPTY_FIELD), maxLength(100, 'Name must be at most 100 characters')),
  ),
  lastName: always(maxLength(100, 'Last name must be at most 100 characters')),
  username: atStep(
    'email',
    required(EMPTY_FIELD),
    {
      message: USERNAME_LENGTH,
      // Periods don't count towards the length: 'a.b.c.d' has 4 characters and fails, while
      // 'a.b.c.d.e' has 5 and passes. With its periods a username may thus be longer than 30.
      passes: (text) => {
        const { length } = text.replaceAll('.', '');
        return length >= 5 && length <= 30;
      },
    },
    ...PERSONAL_USERNAME_FORM,
  ),
  password: atStep('password', ...newPassword(EMPTY_FIELD)),
  confirmPassword: atStep('password', ...repeatedPassword(EMPTY_FIELD)),
  phrases: atStep('phrase', required(RECOVERY_FORM_ERRORS.invalidSeedPhrase)),
});

/**
 * Here the phrase itself is checked by `isSeedPhrase`, after trimming. The other two schemas ask
 * just for a text that isn't empty.
 */
export const RecoveryValidationSchema = createFormSchema({
  step: isStep('phrase', 'password', 'success'),
  username: always(required('Username is required')),
  phrases: atStep(
    'phrase',
    ...trimmed(required(RECOVERY_FORM_ERRORS.invalidSeedPhrase), {
      message: RECOVERY_FORM_ERRORS.invalidSeedPhrase,
      passes: isSeedPhrase,
    }),
  ),
  password: atStep('password', ...newPassword('Password is required!')),
  confirm: atStep('password', ...repeatedPassword('Confirm password required')),
});
