/*
 * Runs the creation of an address through stacked sheets that share one form. `open` presents the
 * sheet of the initial step, and choosing a kind there presents the next sheet above it. Each
 * sheet draws the same form component with its step forced, so the values live in one place while
 * the user moves between sheets. A success resets the form, dismisses the sheets and then tells
 * the parent.
 */
import { type ReactNode, type Ref, useImperativeHandle, useRef } from 'react';
import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CaptchaGate } from '@/api/captcha';
import { useAppSelector } from '@/store/hooks';
import { BottomSheetComponent, type BottomSheetHandle, SheetScrollView } from '@/ui/sheets';
import { AliasesInfoBottomSheet } from '../AliasesInfoBottomSheet';
import { selectMaxAliasesCount } from '../aliasSlice';
import { CreateAliasForm } from '../creation/CreateAliasForm';
import { StepIntroduction } from '../creation/StepIntroduction';
import { type CreateAliasFormValues, useCreateAliasForm } from '../creation/useCreateAliasForm';

const DETENTS = [0.8, 1];

type Step = CreateAliasFormValues['step'];

export interface CreateAddressSheetsHandle {
  open: () => void;
}

interface CreateAddressSheetsProps {
  ref: Ref<CreateAddressSheetsHandle>;
  /**
   * Decides which sheet `open` presents: without it the user chooses the kind first, while "name"
   * or "hmm" goes straight to the fields.
   */
  initialStep?: Step;
  onCreated: () => void;
}

/** Creates an address above the mailbox: one sheet asks for the kind, a second one for the fields. */
export function CreateAddressSheets({ ref, initialStep = 'type', onCreated }: CreateAddressSheetsProps) {
  const chooser = useRef<BottomSheetHandle>(null);
  const aliasSheet = useRef<BottomSheetHandle>(null);
  const hiddenSheet = useRef<BottomSheetHandle>(null);
  const infoSheet = useRef<BottomSheetHandle>(null);
  const maxCount = useAppSelector(selectMaxAliasesCount);
  // The keys are the steps of the form, so `goTo` can find the sheet by the step's name. A new
  // step needs an entry here as well.
  const sheets = { type: chooser, name: aliasSheet, hmm: hiddenSheet };

  const { form, captchaGateProps } = useCreateAliasForm('mailboxSheet', {
    initialStep,
    // `form` is used here before its declaration is finished. That works because the callback runs
    // only after a creation, long after the hook has returned. The parent is told last, when the
    // sheets have been asked to go.
    onCreated: () => {
      form.reset();
      for (const sheet of Object.values(sheets)) void sheet.current?.dismiss();
      onCreated();
    },
  });
  // Keeps the form and the sheets in step: `goTo('hmm')` stores "hmm" and presents `hiddenSheet`.
  // The chooser isn't dismissed, so it is still there when the user goes back.
  const goTo = (step: Step) => {
    form.set('step', step);
    void sheets[step].current?.present();
  };
  // Whichever of the two sheets is open gets dismissed, so both can use the same callback.
  const goBack = () => {
    void aliasSheet.current?.dismiss();
    void hiddenSheet.current?.dismiss();
  };
  // Without a dependency list the handle is renewed on each render, so `open` uses the current
  // `initialStep`.
  useImperativeHandle(ref, () => ({ open: () => goTo(initialStep) }));

  return (
    <>
      <CaptchaGate {...captchaGateProps} />
      <StepSheet
        ref={chooser}
        onDismiss={() => form.reset()}
        text="Pick the address flow you need. Each one opens in its own native sheet."
        title="Choose your address type"
      >
        <CreateAliasForm
          forcedStep="type"
          form={form}
          onAliasTypePress={() => goTo('name')}
          onHideMyEmailPress={() => goTo('hmm')}
        />
      </StepSheet>
      <StepSheet
        ref={aliasSheet}
        text="Come up with an email address and a publicly visible name for your alias."
        title="Create new alias"
      >
        <CreateAliasForm
          forcedStep="name"
          form={form}
          onAliasesInfoPress={() => void infoSheet.current?.present()}
          onBackToTypePress={goBack}
        />
      </StepSheet>
      <StepSheet
        ref={hiddenSheet}
        text="Use it instead of your real email for sign-ups and subscriptions."
        title="Create hide-my-email"
      >
        <CreateAliasForm forcedStep="hmm" form={form} onBackToTypePress={goBack} />
      </StepSheet>
      <AliasesInfoBottomSheet
        ref={infoSheet}
        maxCount={maxCount}
        onClose={() => void infoSheet.current?.dismiss()}
      />
    </>
  );
}

interface StepSheetProps {
  ref: Ref<BottomSheetHandle>;
  title: string;
  text: string;
  /**
   * Only the chooser passes this: leaving it ends the flow and resets the form, whereas swiping
   * away a later step keeps what was typed.
   */
  onDismiss?: () => void;
  children: ReactNode;
}

function StepSheet({ ref, title, text, onDismiss, children }: StepSheetProps) {
  // The bottom inset is added to the padding so that the last field can be scrolled clear of the
  // system's edge.
  const { bottom } = useSafeAreaInsets();
  return (
    <BottomSheetComponent ref={ref} accessibilityLabel={title} detents={DETENTS} onDismiss={onDismiss}>
      <SheetScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}>
        <StepIntroduction text={text} title={title} />
        {children}
      </SheetScrollView>
    </BottomSheetComponent>
  );
}

const styles = StyleSheet.create({ content: { gap: 16, paddingHorizontal: 16 } });
