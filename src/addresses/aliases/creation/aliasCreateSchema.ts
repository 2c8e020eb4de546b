/*
 * Declares what each field of the address form must fulfil at the current step. A name or username
 * gets no rules outside its steps, so a leftover value can't block another step. For the username
 * the context counts too: members of an organisation get the corporate rules, others the personal
 * ones.
 */
import { isStep, PERSONAL_USERNAME_FORM, USERNAME_LENGTH } from '@/auth/schemas/commonRules';
import {
  always,
  atStep,
  createFormSchema,
  matches,
  maxLength,
  minLength,
  type Rule,
  required,
  without,
} from '@/auth/schemas/formSchema';
import { getCorporateLocalPartError } from '../corporateAddress';

const PERSONAL_ALIAS: Rule[] = [
  required('Email is required!'),
  minLength(5, 'Username must be at least 5 characters'),
  maxLength(30, USERNAME_LENGTH),
  ...PERSONAL_USERNAME_FORM,
];

/** Organisations have their own rules, with their own messages. */
function getCorporateAliasRules(username: unknown): Rule[] {
  const message = getCorporateLocalPartError(typeof username === 'string' ? username : '');
  // The check is already done by now, so a complaint is wrapped in a rule that fails for whatever
  // value it gets. No complaint means no rules.
  return message === null ? [] : [{ message, isRequired: true, passes: () => false }];
}

/** `isEnterprise`: the user is a member of an organisation, and so is the new address. */
export const AliasCreateSchema = createFormSchema<
  'step' | 'name' | 'username' | 'shortAddress' | 'hmmLabel' | 'isSuccess',
  { isEnterprise: boolean }
>({
  step: isStep('type', 'name', 'short', 'hmm'),
  name: ({ step }) => (step === 'name' || step === 'short' ? [required('Name is required!')] : []),
  username: ({ step, username }, context) => {
    if (step !== 'name') return [];
    // A missing context counts as a personal account.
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
