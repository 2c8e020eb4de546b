/*
 * Tells the user that two-factor sign-in is on and offers a help article. The sheet holds no state
 * of its own: its owner presents and dismisses it through the ref, and the Close button merely
 * asks the owner to do so.
 */
import type { Ref } from 'react';
import { StyleSheet } from 'react-native';
import { openLink } from '@/accounts/leavingApp';
import { TWO_FACTOR_HELP_URL } from '@/deployment/environment';
import { Button } from '@/ui/controls';
import { MessageSheet } from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';
import { Typography } from '@/ui/typography';

interface SuccessBottomSheetProps {
  ref: Ref<BottomSheetHandle>;
  onRequestClose: () => void;
}

export function SuccessBottomSheet({ ref, onRequestClose }: SuccessBottomSheetProps) {
  return (
    <MessageSheet
      ref={ref}
      title="2FA is enabled"
      texts={[
        'Vorlix Mail will ask you to enter a verification code alongside your password every time you log into your account.',
        'You can turn Two-Factor Authentication anytime in Settings section.',
      ]}
    >
      <Typography accessibilityRole="link" onPress={() => void openArticle()} style={styles.link}>
        Learn more about 2FA.
      </Typography>
      <Button title="Close" fullWidth onPress={onRequestClose} />
    </MessageSheet>
  );
}

/**
 * The press handler discards this promise, so a failure has to be caught here, or it would become
 * an unhandled rejection. It leaves a warning in the console and the sheet stays as it is.
 */
async function openArticle(): Promise<void> {
  try {
    await openLink(TWO_FACTOR_HELP_URL);
  } catch (error) {
    console.warn('[Settings] Failed to open the article:', error);
  }
}

const styles = StyleSheet.create({ link: { textDecorationLine: 'underline' } });
