/*
 * Puts the steps of creating an address into one bottom sheet: the outer component handles the
 * sheet, the inner one the form. The form's current step picks both the heading from STEPS and the
 * fields in CreateAliasForm, so the two change together. When the form reports a created address,
 * the sheet is dismissed through the ref that the parent passed in.
 */
import { type RefObject, useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CaptchaGate } from '@/api/captcha';
import { watchKeyboard } from '@/platform/keyboardRoom';
import { BottomSheetComponent, type BottomSheetHandle, SheetScrollView } from '@/ui/sheets';
import { CreateAliasForm } from './CreateAliasForm';
import { StepIntroduction } from './StepIntroduction';
import { useCreateAliasForm } from './useCreateAliasForm';

const DETENTS = [0.92, 1];

/**
 * The heading is looked up by the form's step, so a new step needs an entry here too. An entry
 * without a text shows only its title.
 */
const STEPS = {
  type: { title: 'Choose your address type' },
  hmm: {
    title: 'Create hide-my-email',
    text: 'Use it instead of your real email for sign-ups and subscriptions. It forwards messages to your actual inbox but keeps your personal address hidden.',
  },
  name: {
    title: 'Create new alias',
    text: 'Come up with an email address and a publicly visible name for your alias',
  },
};

interface CreateAddressSheetProps {
  ref: RefObject<BottomSheetHandle | null>;
  onAliasTypePress: () => void;
  onAliasesInfoPress: () => void;
}

/** Creates an address, step by step in one sheet. The form is empty each time the sheet opens. */
export function CreateAddressSheet({ ref, ...content }: CreateAddressSheetProps) {
  // The ref is read when the keyboard hides, not when the effect runs, so a missing sheet is
  // simply skipped.
  useEffect(() => watchKeyboard({ onHide: () => void ref.current?.resize(0) }), [ref]);
  return (
    <BottomSheetComponent ref={ref} accessibilityLabel="Create an address" detents={DETENTS}>
      <CreateAddress {...content} onCreated={() => void ref.current?.dismiss()} />
    </BottomSheetComponent>
  );
}

/**
 * The form hook is called inside the sheet's content and lives as long as that content. Moved up
 * into CreateAddressSheet, its values would outlast the content.
 */
function CreateAddress({
  onCreated,
  ...presses
}: Omit<CreateAddressSheetProps, 'ref'> & { onCreated: () => void }) {
  const { bottom } = useSafeAreaInsets();
  const { form, captchaGateProps } = useCreateAliasForm('aliasesScreen', { onCreated });
  return (
    <SheetScrollView
      contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}
      keyboardDismissMode="none"
    >
      <StepIntroduction {...STEPS[form.values.step]} />
      <CaptchaGate {...captchaGateProps} />
      <CreateAliasForm form={form} {...presses} />
    </SheetScrollView>
  );
}

const styles = StyleSheet.create({ content: { gap: 16, paddingHorizontal: 16 } });
