import { isSeedPhrase } from '@/accounts/keys';
import { RECOVERY_FORM_ERRORS } from '@/accounts/loginIdentity';
import { getCorporateLocalPartError } from '@/addresses/corporateAddress';
import { EMPTY_FIELD, newPassword, repeatedPassword } from './commonRules';
import {
  always,
  atStep,
  createFormSchema,
  matches,
  maxLength,
  minLength,
  oneOf,
  type Rule,
  required,
  trimmed,
  without,
} from './formSchema';

export type { FormSchema } from './formSchema';

export const SIGNATURE_NAME_MAX_LENGTH = 100;
export const SIGNATURE_CONTENT_MAX_LENGTH = 1000;

const isStep = (...steps: string[]) => always(required('Step is required'), oneOf(steps));

const USERNAME_LENGTH = 'Sorry, your username must be between 5 and 30 characters long';

const PERSONAL_USERNAME_FORM: Rule[] = [
  matches(/^[a-z0-9.]*$/, 'Sorry, only letters (a-z),  numbers (0-9), and periods (.)'),
  without(/\.\./, 'Sorry, your username cannot contain consecutive periods'),
  without(/^\.|\.$/, 'Sorry, your username cannot contain periods as a first and last symbol'),
];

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

const PERSONAL_ALIAS: Rule[] = [
  required('Email is required!'),
  minLength(5, 'Username must be at least 5 characters'),
  maxLength(30, USERNAME_LENGTH),
  ...PERSONAL_USERNAME_FORM,
];

/** The organisation's own rules, which word their messages themselves. */
function getCorporateAliasRules(username: unknown): Rule[] {
  const message = getCorporateLocalPartError(typeof username === 'string' ? username : '');
  return message === null ? [] : [{ message, isRequired: true, passes: () => false }];
}

/** `isEnterprise` tells that the address belongs to an organisation's member. */
export const AliasCreateSchema = createFormSchema<
  'step' | 'name' | 'username' | 'shortAddress' | 'hmmLabel' | 'isSuccess',
  { isEnterprise: boolean }
>({
  step: isStep('type', 'name', 'short', 'hmm'),
  name: ({ step }) => (step === 'name' || step === 'short' ? [required('Name is required!')] : []),
  username: ({ step, username }, context) => {
    if (step !== 'name') return [];
    return context?.isEnterprise ? getCorporateAliasRules(username) : PERSONAL_ALIAS;
  },
  shortAddress: atStep(
    'short',
    required('Username is required!'),
    matches(/^[a-z0-9.]*$/, 'Only letters (a-z), numbers (0-9), and periods (.)'),
    without(/\.\./, 'Cannot contain consecutive periods'),
    without(/^\d+$/, 'Must contain at least one letter'),
  ),
  hmmLabel: atStep('hmm', maxLength(100, 'Label must be at most 100 characters')),
  isSuccess: always(),
});
