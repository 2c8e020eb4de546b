/*
 * Asks for the name in the sign-up wizard and keeps the typed text in a form of its own until it
 * is submitted. The form starts from the `firstName` of the parent, so a step that is mounted
 * again shows the earlier answer. The button and the keyboard's return key share one `submit`.
 */
import { Button } from '@/ui/controls';
import { useForm } from '@/ui/forms';
import { Input } from '@/ui/inputs';
import { RegisterValidationSchema } from '../../schemas';
import { StepPage } from '../../wizard/StepPage';

interface PersonalInfoStepProps {
  firstName: string;
  onNext: (firstName: string) => void;
  onSignIn: () => void;
}

export function PersonalInfoStep({ firstName, onNext, onSignIn }: PersonalInfoStepProps) {
  const { field, submit } = useForm({
    initial: { firstName },
    // `step` comes before the spread, so a value of that name would replace it. `??` turns a null
    // result into undefined.
    check: (values) => ({
      firstName:
        RegisterValidationSchema.validateField('firstName', { step: 'name', ...values }) ?? undefined,
    }),
    onSubmit: (values) => onNext(values.firstName),
    forgetsErrorsOnChange: true,
  });
  return (
    <StepPage
      title="Create a Vorlix Mail account"
      subtitle="Please set the basic information"
      footer={
        <>
          <Button title="Submit" fullWidth onPress={submit} />
          <Button title="Sign in" variant="secondary" fullWidth onPress={onSignIn} />
        </>
      }
    >
      <Input
        {...field('firstName')}
        label="Name"
        placeholder="e.g. Anna Morris"
        autoCapitalize="words"
        autoComplete="name"
        autoFocus
        blurOnSubmit={false}
        onSubmitEditing={submit}
        returnKeyType="next"
        textContentType="name"
      />
    </StepPage>
  );
}
