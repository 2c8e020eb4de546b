/*
 * Shows the workspace owner a card while the organisation's escrow key is missing, and runs the
 * upload behind its button. A tap remembers the active account and opens the password check. The
 * verified password then goes to the upload, whose end is reported in a toast. The hook holds the
 * upload itself, so it can be used without the card. `begin` has to come before `upload`, because
 * it records the account that the upload is meant for.
 */
import { useRef, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { selectIsWorkspaceOwner } from '@/accounts/userSelectors';
import { waitForEnd } from '@/api/changes';
import { SecurePasswordVerification, type SecurePasswordVerificationHandle } from '@/auth/lock';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { Button } from '@/ui/controls';
import { useStableCallback } from '@/ui/hooks';
import { useTheme } from '@/ui/theme';
import { showErrorToast, showInfoToast, showSuccessToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import {
  ESCROW_HINT_TEST_IDS,
  ESCROW_UPLOAD_HINT,
  ESCROW_UPLOAD_TOASTS,
  ESCROW_UPLOAD_VERIFY,
} from './escrowTexts';
import {
  type KnownEscrowUploadEnd,
  shouldShowOwnerEscrowHint,
  uploadOwnerWorkspaceEscrow,
} from './escrowUpload';

/** Deriving keys blocks the thread: lets the spinner appear first. */
const SPINNER_FIRST_MS = 50;

/**
 * Stays silent for the ends that need no toast: `left`, a `done` with an answer other than
 * `uploaded`, and a refusal for payment.
 */
function reportOwnerEscrowUploadOutcome(end: KnownEscrowUploadEnd): void {
  if (end.kind === 'done' && end.answer === 'uploaded') showSuccessToast(ESCROW_UPLOAD_TOASTS.uploaded);
  if (end.kind === 'failed' && end.error.reason !== 'payment-required') showErrorToast(end.error.message);
}

/** Uploads the key for the account that was active when the owner tapped, one upload at a time. */
export function useOwnerEscrowUpload() {
  const dispatch = useAppDispatch();
  const [isUploading, setUploading] = useState(false);
  // A ref besides the state, because state changes only with the next render. Two calls in the
  // same tick would both read `isUploading` as false, while the ref stops the second.
  const isUnderWay = useRef(false);
  const account = useRef<AccountGuard>(undefined);

  const begin = useStableCallback(() => {
    // Taken at the tap, not at the upload: the account may change while the password sheet is
    // open, and the password belongs to the earlier one.
    account.current = guardAccount();
  });
  const upload = useStableCallback(async (password: string): Promise<KnownEscrowUploadEnd> => {
    if (isUnderWay.current) return { kind: 'left' };
    isUnderWay.current = true;
    setUploading(true);
    try {
      // The state is set before this pause, so React can draw the spinner before the key
      // derivation holds up the thread.
      await new Promise((resolve) => setTimeout(resolve, SPINNER_FIRST_MS));
      // The text passed to `say` is a clause, not a sentence, and `say` builds the message around
      // it.
      const end = await waitForEnd(dispatch(uploadOwnerWorkspaceEscrow(password, account.current)), (say) =>
        showInfoToast(say(ESCROW_UPLOAD_TOASTS.whetherUploaded)),
      );
      reportOwnerEscrowUploadOutcome(end);
      return end;
    } finally {
      // Runs after a throw as well, otherwise the button would keep spinning and later calls would
      // all return `left`.
      isUnderWay.current = false;
      setUploading(false);
    }
  });
  return { isUploading, begin, upload };
}

/** Asks the owner to upload the organisation's key, without which invited members can't activate their accounts. */
export function EscrowKeyHint({ style }: { style?: StyleProp<ViewStyle> }) {
  // The inner component mounts for owners only, so its hooks and the password check don't exist
  // for other members.
  return useAppSelector(selectIsWorkspaceOwner) && <OwnerEscrowKeyHint style={style} />;
}

function OwnerEscrowKeyHint({ style }: { style?: StyleProp<ViewStyle> }) {
  const { colors } = useTheme();
  const isMissing = useAppSelector(shouldShowOwnerEscrowHint);
  const { isUploading, begin, upload } = useOwnerEscrowUpload();
  const verification = useRef<SecurePasswordVerificationHandle>(null);
  // Keeps the password sheet open even if another device uploads the key meanwhile, which hides the hint.
  const [isVerifying, setVerifying] = useState(false);

  const ask = () => {
    if (isUploading) return;
    begin();
    setVerifying(true);
    verification.current?.present();
  };
  const onPasswordVerified = async (password: string) => {
    // Waits for the sheet to close before the upload starts, so the card's spinner isn't covered
    // by it.
    await verification.current?.dismiss();
    const end = await upload(password);
    // The password stored on the device no longer decrypts the seed phrase.
    const isStale = end.kind === 'failed' && end.error.reason === 'wrong-password';
    // Asks for the password by typing and keeps `isVerifying` true, so the sheet stays mounted for
    // the second attempt. Any other end, good or bad, finishes the verification.
    if (isStale) verification.current?.requestPassword();
    else setVerifying(false);
  };

  // The key may count as present before the upload has ended. `isUploading` keeps the card and its
  // spinner until then.
  const isShown = isMissing || isUploading;
  if (!isShown && !isVerifying) return null;
  return (
    <>
      {isShown && (
        <View
          style={[styles.card, { backgroundColor: colors.statusErrorBg }, style]}
          testID={ESCROW_HINT_TEST_IDS.hint}
        >
          <Typography color={colors.statusError} weight="600">
            {ESCROW_UPLOAD_HINT.text}
          </Typography>
          <Button
            accessibilityLabel={ESCROW_UPLOAD_HINT.action}
            fullWidth
            loading={isUploading}
            onPress={ask}
            size="medium"
            testID={ESCROW_HINT_TEST_IDS.upload}
            title={ESCROW_UPLOAD_HINT.action}
          />
        </View>
      )}
      <SecurePasswordVerification
        ref={verification}
        {...ESCROW_UPLOAD_VERIFY}
        onCancel={() => setVerifying(false)}
        onPasswordVerified={onPasswordVerified}
      />
    </>
  );
}

const styles = StyleSheet.create({ card: { gap: 12, padding: 16, borderRadius: 20 } });
