/*
 * Holds the values of the address form, validates them and sends them through `useAliasCreation`.
 * The step on which the form is sent decides the kind of address: `hmm` gives a hidden one, the
 * other steps a regular alias. Toasts are shown further down, so just field errors come back to
 * the form.
 */
import { userSelectors } from '@/accounts/userSelectors';
import { useAppSelector } from '@/store/hooks';
import { useForm } from '@/ui/forms';
import { useHaptics } from '@/ui/hooks';
import { AliasCreateSchema } from './aliasCreateSchema';
import { CREATION_HOSTS, type CreationHostName } from './creationHosts';
import { useAliasCreation } from './useAliasCreation';

export interface CreateAliasFormValues {
  step: 'type' | 'name' | 'hmm';
  name: string;
  /** The part before the at sign: typed for an alias, generated for a hide-my-email address. */
  username: string;
  hmmLabel: string;
}

export type AliasForm = ReturnType<typeof useForm<CreateAliasFormValues>>;

interface CreateAliasFormOptions {
  initialStep?: CreateAliasFormValues['step'];
  /** Not called if the user has closed or changed the form meanwhile. */
  onCreated: () => void;
}

/** The form for both kinds of address. */
export function useCreateAliasForm(
  host: CreationHostName,
  { initialStep = 'type', onCreated }: CreateAliasFormOptions,
) {
  const { triggerLight } = useHaptics();
  const isEnterprise = useAppSelector(userSelectors.isEnterprise);
  const { create, captchaGateProps } = useAliasCreation(host);
  const form: AliasForm = useForm<CreateAliasFormValues>({
    initial: { step: initialStep, name: '', username: '', hmmLabel: '' },
    // The rules depend on `isEnterprise`, so the same values can pass for one account and fail for
    // another.
    check: (values) => AliasCreateSchema.validate(values, { isEnterprise }),
    checksAgainOnChange: true,
    onSubmit: async ({ step, name, username, hmmLabel }, isAwaited) => {
      if (CREATION_HOSTS[host].hasHaptics) triggerLight();
      const outcome = await create(
        step === 'hmm'
          ? { name: hmmLabel || username, username, addressType: 'hidden-alias' }
          : { name, username, addressType: 'regular-alias' },
        isAwaited,
      );
      if (outcome.kind === 'created' && isAwaited()) onCreated();
      // Keyed by field name, such as `{ username: 'This address is already taken' }`. Refusals
      // without a field were shown as a toast already and return nothing.
      return outcome.kind === 'refused' && outcome.field ? { [outcome.field]: outcome.text } : undefined;
    },
  });
  return { form, captchaGateProps };
}
