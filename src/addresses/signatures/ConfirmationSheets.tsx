/*
 * Asks the user to confirm before a signature becomes the default or is deleted. The parent owns
 * each ref and presents the sheet through it; the buttons here dismiss it or call `onConfirm`. The
 * two differ in how they end: the first sheet closes itself as soon as it is confirmed, while the
 * second only reports the tap and reflects `isDeleting` until its parent is finished.
 */
import type { RefObject } from 'react';
import { Button } from '@/ui/controls';
import { MessageSheet } from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';

type SheetRef = RefObject<BottomSheetHandle | null>;

interface DefaultSignatureConfirmationSheetProps {
  ref: SheetRef;
  currentDefaultName: string;
  onConfirm: () => void;
}

export function DefaultSignatureConfirmationSheet({
  ref,
  currentDefaultName,
  onConfirm,
}: DefaultSignatureConfirmationSheetProps) {
  const close = () => void ref.current?.dismiss();
  // The parent's change runs before the sheet is dismissed; if `onConfirm` throws, the sheet stays
  // open.
  const confirm = () => {
    onConfirm();
    close();
  };
  return (
    <MessageSheet
      ref={ref}
      texts={[
        `"${currentDefaultName}" is currently your default signature. Only one default signature can be active at a time.`,
      ]}
      title="Make this signature default?"
    >
      <Button fullWidth onPress={confirm} title="Make default" />
      <Button fullWidth onPress={close} title="Cancel" variant="text" />
    </MessageSheet>
  );
}

interface DeleteSignatureConfirmationSheetProps {
  ref: SheetRef;
  /**
   * While true, the sheet is held and "Keep signature" is disabled, so the user can't leave in the
   * middle of a deletion.
   */
  isDeleting: boolean;
  onConfirm: () => void;
}

/** Stays open until the service has answered. */
export function DeleteSignatureConfirmationSheet({
  ref,
  isDeleting,
  onConfirm,
}: DeleteSignatureConfirmationSheetProps) {
  return (
    <MessageSheet
      ref={ref}
      texts={['This action cannot be undone. The signature will no longer appear when composing emails.']}
      isHeld={isDeleting}
      title="Delete signature"
    >
      <Button
        disabled={isDeleting}
        fullWidth
        onPress={() => void ref.current?.dismiss()}
        title="Keep signature"
      />
      <Button fullWidth loading={isDeleting} onPress={onConfirm} title="Delete" variant="text" />
    </MessageSheet>
  );
}
