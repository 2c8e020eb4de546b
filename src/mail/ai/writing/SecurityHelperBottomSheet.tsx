/*
 * Tells the user where sensitive content was found and lets them send the letter encrypted or
 * unencrypted. The outer component passes the ref to the sheet and everything else to `Helper`,
 * which keeps the state of the checkbox. Both buttons go through `choose`, so a tick takes effect
 * only together with a decision. `Helper` doesn't close the sheet itself; what follows a decision
 * is up to the two callbacks.
 */
import { type Ref, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button, Touchable } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { MessageSheet } from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { dismissSecurityHelper, type SensitiveContentReveals } from './sensitiveContent';

interface SecurityHelperProps {
  /**
   * The subject and the message are judged separately. Each finding adds its own line, so both
   * lines can appear at once.
   */
  reveals: SensitiveContentReveals;
  onEncrypt: () => void;
  onUnencrypt: () => void;
}

interface SecurityHelperBottomSheetProps extends SecurityHelperProps {
  ref?: Ref<BottomSheetHandle>;
}

const TITLE = 'Protect your message';
const DESCRIPTION = [
  'Our AI Wizard ✨ noticed some signs that your message may contain sensitive information.',
];

/** Asks for confirmation before a letter with sensitive content is sent unencrypted. */
export function SecurityHelperBottomSheet({ ref, ...helper }: SecurityHelperBottomSheetProps) {
  return (
    <MessageSheet ref={ref} title={TITLE} texts={DESCRIPTION}>
      <Helper {...helper} />
    </MessageSheet>
  );
}

function Helper({ reveals, onEncrypt, onUnencrypt }: SecurityHelperProps) {
  const { colors } = useTheme();
  // Ticking stores nothing yet. The tick can be taken back until one of the two buttons is
  // pressed.
  const [isLastTime, setLastTime] = useState(false);
  // Returns a handler instead of acting at once, because `choose(onEncrypt)` is evaluated during
  // each render. With the box ticked, a press on "Send unencrypted" calls `dismissSecurityHelper`
  // and then `onUnencrypt`; without the tick it calls `onUnencrypt` alone.
  const choose = (next: () => void) => () => {
    // Comes before `next`, so the wish is passed on even if the callback throws.
    if (isLastTime) dismissSecurityHelper();
    next();
  };
  return (
    <>
      <View style={[styles.findings, { borderColor: colors.borderDividerInSettings }]}>
        {reveals.subject && (
          <Typography variant="description">• Subject reveals sensitive information</Typography>
        )}
        {reveals.message && (
          <Typography variant="description">• Message may contain personal data</Typography>
        )}
      </View>
      <Button
        title="Encrypt message 🔒"
        fullWidth
        textColor={colors.buttonSendText}
        style={{ backgroundColor: colors.buttonSend }}
        onPress={choose(onEncrypt)}
      />
      <Button title="Send unencrypted" variant="secondary" fullWidth onPress={choose(onUnencrypt)} />
      <Touchable
        role="checkbox"
        aria-checked={isLastTime}
        onPress={() => setLastTime(!isLastTime)}
        style={styles.choice}
      >
        <View
          style={[
            styles.box,
            { borderColor: colors.iconSecondary },
            isLastTime && { backgroundColor: colors.buttonSend, borderColor: colors.buttonSend },
          ]}
        >
          {isLastTime && <Glyph name="check" size={14} color={colors.buttonSendText} />}
        </View>
        <Typography variant="body2">Never show me this suggestion again</Typography>
      </Touchable>
    </>
  );
}

/**
 * The box measures only 20, so the row around it is the pressable part and is at least 44 high.
 */
const styles = StyleSheet.create({
  findings: { gap: 4, padding: 12, borderWidth: 1, borderRadius: 12 },
  choice: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
  },
  box: {
    width: 20,
    height: 20,
    borderWidth: 1.5,
    borderRadius: 5,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
