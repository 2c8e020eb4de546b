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
  /** Resolves to an error text, or to null if the code is right. */
  onSubmit: (code: string) => Promise<string | null>;
  onBack: () => void;
  /** Called when the sheet closes, however that happens. */
  onClose: () => void;
}

/** Asks for a code from the authenticator, to check that the key was entered there. */
export function VerifyCodeBottomSheet({ ref, onClose, ...page }: VerifyCodeBottomSheetProps) {
  const field = useRef<CodeInputHandle>(null);
  return (
    <MessageSheet
      ref={ref}
      title="Verify code"
      texts={['Enter the 6-digit code from an authentication app.']}
      // Focus only once the sheet is open: a browser scrolls to a focused field, which would displace a rising sheet.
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
