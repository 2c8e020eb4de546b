/*
 * Shows a one-time password behind a mask, with controls to reveal and to copy it. Two states
 * drive the row: whether the password is shown, which both the text and the eye button toggle, and
 * whether it was just copied, which changes the copy icon for a while. They meet when copying
 * fails, as the password is then revealed.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { hideInRecentApplications } from '@/platform/recentApplications';
import { Touchable, useFittingText } from '@/ui/controls';
import { useCopied, useHaptics } from '@/ui/hooks';
import { Glyph, Icon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { copyText, showCopyToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import { WorkspaceSectionCard } from '../../kit';
import { ONE_TIME_PASSWORD_COPY } from '../form/formTexts';

/**
 * A fixed text, not derived from the password, so it gives away nothing about the real characters.
 */
const MASK = '••••-••••-••••-••••';
/**
 * How long the copy icon stays changed, in milliseconds.
 */
const COPIED_MS = 2000;
/**
 * Used for fitting the text to the width and in the style below, so the two start from the same
 * size.
 */
const FONT_SIZE = 17;

export function OneTimePasswordField({ password }: { password: string }) {
  const { colors } = useTheme();
  const { triggerLight } = useHaptics();
  // Starts hidden on each mount, so a field that is mounted again is masked again.
  const [isShown, setShown] = useState(false);
  const [isCopied, markCopied] = useCopied(COPIED_MS);
  const fitting = useFittingText(FONT_SIZE, 0.7);
  const toggle = () => setShown(!isShown);
  // The empty list makes this run once per mount. React takes whatever function it returns as the
  // cleanup for when the field goes away.
  useEffect(hideInRecentApplications, []);
  // Waits for the result before giving any sign of success: a failed copy brings no haptic, no
  // toast and no changed icon. The secret flag goes along because the text is a password.
  const copy = async () => {
    if (!(await copyText(password, { isSecret: true, failure: ONE_TIME_PASSWORD_COPY.notCopied }))) {
      // The password is shown only once: if it can't be copied, show it, so that the administrator can write it down.
      return setShown(true);
    }
    triggerLight();
    showCopyToast(ONE_TIME_PASSWORD_COPY.copied);
    markCopied();
  };
  return (
    <WorkspaceSectionCard
      caption={ONE_TIME_PASSWORD_COPY.passwordCaption}
      title={ONE_TIME_PASSWORD_COPY.passwordTitle}
    >
      <View style={styles.row}>
        <Touchable
          accessibilityHint={isShown ? undefined : ONE_TIME_PASSWORD_COPY.reveal}
          // Screen readers spell it, character by character.
          accessibilityLabel={isShown ? [...password].join(' ') : ONE_TIME_PASSWORD_COPY.passwordTitle}
          onPress={toggle}
          style={styles.value}
          testID="member-otp-value"
        >
          <Typography {...fitting} numberOfLines={1} style={styles.password}>
            {isShown ? password : MASK}
          </Typography>
          {!isShown && (
            <Typography color={colors.textTertiary} variant="caption">
              {ONE_TIME_PASSWORD_COPY.reveal}
            </Typography>
          )}
        </Touchable>
        <Touchable
          accessibilityLabel={isShown ? 'Hide password' : 'Show password'}
          onPress={toggle}
          style={styles.button}
          testID="member-otp-toggle"
        >
          <Glyph name={isShown ? 'eye-off' : 'eye'} color={colors.iconPrimary} size={22} />
        </Touchable>
        <Touchable
          accessibilityLabel={ONE_TIME_PASSWORD_COPY.copy}
          onPress={copy}
          style={styles.button}
          testID="member-otp-copy"
        >
          <Icon
            name={isCopied ? 'copied' : 'copy'}
            color={isCopied ? colors.statusSuccess : colors.iconPrimary}
            size={22}
          />
        </Touchable>
      </View>
    </WorkspaceSectionCard>
  );
}

/**
 * The password gets the width that the buttons and the padding leave: in a row 360 wide, 360 - 16
 * - 6 - 2 * 44 = 250.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 64, paddingLeft: 16, paddingRight: 6 },
  value: { flex: 1, justifyContent: 'center', minHeight: 64 },
  password: { fontFamily: 'monospace', fontSize: FONT_SIZE },
  button: { width: 44, height: 48, alignItems: 'center', justifyContent: 'center' },
});
