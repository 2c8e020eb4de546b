/*
 * Shows the hide-my-email form in a bottom sheet of its own, opened through the `ref` that the
 * parent holds. The outer component owns the sheet and closes it after a creation; the inner one
 * owns the form and its captcha gate.
 */
import type { RefObject } from 'react';
import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CaptchaGate } from '@/api/captcha';
import { BottomSheetComponent, type BottomSheetHandle, SheetScrollView } from '@/ui/sheets';
import { HideMyEmailFields } from '../creation/HideMyEmailFields';
import { StepIntroduction } from '../creation/StepIntroduction';
import { useCreateAliasForm } from '../creation/useCreateAliasForm';

const DETENTS = [0.9];
const TITLE = 'Create hide-my-email';

/** Each time it opens, the form is empty and another address is generated. */
export function CreateHideMyEmailBottomSheet({ ref }: { ref: RefObject<BottomSheetHandle | null> }) {
  return (
    <BottomSheetComponent ref={ref} accessibilityLabel={TITLE} detents={DETENTS}>
      <CreateHideMyEmail onCreated={() => void ref.current?.dismiss()} />
    </BottomSheetComponent>
  );
}

/**
 * The form's state lives here, inside the sheet, so it lasts only as long as the sheet keeps its
 * content mounted.
 */
function CreateHideMyEmail({ onCreated }: { onCreated: () => void }) {
  const { bottom } = useSafeAreaInsets();
  // Starting at `hmm` skips the choice of type and makes the form create a hidden address when it
  // is sent.
  const { form, captchaGateProps } = useCreateAliasForm('hideMyEmailSheet', {
    initialStep: 'hmm',
    onCreated,
  });
  return (
    <SheetScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}>
      <StepIntroduction
        text="Use it instead of your real email for sign-ups and subscriptions. It forwards messages to your actual inbox but keeps your personal address hidden."
        title={TITLE}
      />
      <HideMyEmailFields form={form} labelPlaceholder="e.g. Facebook, Shopping..." />
      <CaptchaGate {...captchaGateProps} />
    </SheetScrollView>
  );
}

const styles = StyleSheet.create({ content: { gap: 12, paddingHorizontal: 16, paddingTop: 8 } });
