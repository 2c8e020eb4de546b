/*
 * Presents one of three bottom sheets according to `question`; null presents none. The account
 * sheet hands its password straight to `onUnlock`, while a sender's password passes through
 * `submit`, which has it proved first. The sheet for an expired message can only be closed, which
 * ends in `onCancel`.
 */
import { useEffect, useRef } from 'react';
import type { FullMessage } from '@/mail/records';
import {
  ExpiredMessageBottomSheet,
  PasswordBottomSheet,
  proveSenderPassword,
  SecureV2VPasswordBottomSheet,
  type SecureV2VPasswordBottomSheetHandle,
} from '@/mail/sealed';
import { useAppDispatch } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { AS_HIGH_AS_CONTENT, BottomSheetComponent, type BottomSheetHandle } from '@/ui/sheets';
import type { SealKind } from './useSeal';

interface UnlockSheetsProps {
  message: FullMessage | undefined;
  question: SealKind | null;
  onUnlock: (password: string) => void;
  /** The user closed the sheet without a password. */
  onCancel: () => void;
}

/**
 * Asks once for the password of a sealed message. A message opened from a list doesn't need it: the list has asked
 * already.
 */
export function UnlockSheets({ message, question, onUnlock, onCancel }: UnlockSheetsProps) {
  const dispatch = useAppDispatch();
  const accountSheet = useRef<SecureV2VPasswordBottomSheetHandle>(null);
  const senderSheet = useRef<BottomSheetHandle>(null);
  const expiredSheet = useRef<BottomSheetHandle>(null);
  // Tells the two reasons for a dismissed sender sheet apart: `onDismiss` also has to tolerate the
  // dismissal that follows a right password.
  const isProved = useRef(false);

  useEffect(() => {
    if (question === 'v2v') accountSheet.current?.present();
    if (question === 'password') void senderSheet.current?.present();
    if (question === 'expired') void expiredSheet.current?.present();
  }, [question]);

  const submit = useStableCallback(async (password: string) => {
    // If the proof rejects, nothing below runs: the sheet stays open, `onUnlock` isn't called, and
    // the rejection reaches the caller of `onSubmit`.
    await dispatch(proveSenderPassword(message?.encryptedContent?.key, password));
    // Must be set before the dismissal, or `onDismiss` would report a cancellation for a password
    // that was accepted.
    isProved.current = true;
    // Awaited so that unlocking starts after the dismissal and not during it.
    await senderSheet.current?.dismiss();
    onUnlock(password);
  });

  return (
    <>
      <SecureV2VPasswordBottomSheet ref={accountSheet} onPasswordVerified={onUnlock} onCancel={onCancel} />
      <BottomSheetComponent
        ref={senderSheet}
        detents={AS_HIGH_AS_CONTENT}
        accessibilityLabel="Unlock message"
        onDismiss={() => {
          if (!isProved.current) onCancel();
        }}
      >
        <PasswordBottomSheet
          hint={message?.encryptedContent?.hint}
          onSubmit={submit}
          onClose={() => void senderSheet.current?.dismiss()}
        />
      </BottomSheetComponent>
      <BottomSheetComponent
        ref={expiredSheet}
        detents={AS_HIGH_AS_CONTENT}
        accessibilityLabel="Message is expired"
        onDismiss={onCancel}
      >
        <ExpiredMessageBottomSheet onClose={() => void expiredSheet.current?.dismiss()} />
      </BottomSheetComponent>
    </>
  );
}
