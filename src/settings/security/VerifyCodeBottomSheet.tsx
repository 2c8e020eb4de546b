import { type Ref, useRef } from 'react';
import { Button } from '@/ui/controls';
import { useForm } from '@/ui/forms';
import { useHaptics } from '@/ui/hooks';
import { CodeInput, type CodeInputHandle } from '@/ui/inputs';
import { MessageSheet } from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

const CODE_LENGTH = 6;

interface VerifyCodeBottomSheetProps {
  ref: Ref<BottomSheetHandle>;
  /** Gives what is wrong with the code, null when it was right. */
  onSubmit: (code: string) => Promise<string | null>;
  onBack: () => void;
  /** After every dismissal. */
  onClose: () => void;
}

/** Asks for the code that proves that the authenticator has the key. */
export function VerifyCodeBottomSheet({ ref, onClose, ...page }: VerifyCodeBottomSheetProps) {
  const field = useRef<CodeInputHandle>(null);
  return (
    <MessageSheet
      ref={ref}
      title="Verify code"
      texts={['Enter the 6-digit code from an authentication app.']}
      // A browser brings the focused field into sight, and would push a rising sheet on.
      onDidPresent={() => field.current?.focus()}
      onDismiss={onClose}
    >
      <CodeForm {...page} field={field} />
    </MessageSheet>
  );
}

function CodeForm({
  field,
  onSubmit,
  onBack,
}: Pick<VerifyCodeBottomSheetProps, 'onSubmit' | 'onBack'> & { field: Ref<CodeInputHandle> }) {
  const { colors } = useTheme();
  const { triggerError } = useHaptics();
  const form = useForm({
    initial: { code: '' },
    forgetsErrorsOnChange: true,
    onSubmit: async ({ code }) => {
      const problem = await onSubmit(code);
      if (problem === null) return;
      triggerError();
      return { code: problem };
    },
  });
  const { code } = form.values;
  const isWhole = code.length === CODE_LENGTH;
  return (
    <>
      <CodeInput
        ref={field}
        value={code}
        hasError={form.errors.code !== undefined}
        onChange={(text) => form.set('code', text)}
        onSubmitEditing={() => isWhole && void form.submit()}
      />
      {form.errors.code && (
        <Typography align="center" aria-live="polite" variant="body2" color={colors.statusErrorMessage}>
          {form.errors.code}
        </Typography>
      )}
      <Button
        title="Submit"
        fullWidth
        disabled={!isWhole}
        loading={form.isPending}
        onPress={() => void form.submit()}
      />
      <Button title="Back" variant="secondary" fullWidth onPress={onBack} />
    </>
  );
}
