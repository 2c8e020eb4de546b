/*
 * Shows the authenticator key in a sheet, lets the user copy it, and passes on the wish to
 * continue or cancel. The key comes from the owner, and an empty one means that there is none: a
 * loading text then takes its place and copying is disabled. The outer component supplies the
 * frame and the close callback, while the inner one holds the copy state and the effects.
 */
import { type Ref, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { hideInRecentApplications } from '@/platform/recentApplications';
import { Button } from '@/ui/controls';
import { useHaptics } from '@/ui/hooks';
import { MessageSheet, SettingsCardRow, SettingsGroup } from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { copyText } from '@/ui/toasts';
import { Typography } from '@/ui/typography';

const COPIED_MS = 2000;

interface TurnOn2FABottomSheetProps {
  ref: Ref<BottomSheetHandle>;
  /** Empty if there is no key to show. */
  secret: string;
  onSubmit: () => void;
  /** Called when the sheet closes, however that happens. */
  onClose: () => void;
  onRequestClose: () => void;
}

/** Shows the key for the authenticator application. */
export function TurnOn2FABottomSheet({ ref, onClose, ...page }: TurnOn2FABottomSheetProps) {
  return (
    <MessageSheet
      ref={ref}
      title="Turn on 2FA"
      texts={[
        'You can use any authentication app, e.g. Google Authenticator, 2FAS, Microsoft, etc. Copy this key and paste it into the app.',
      ]}
      onDismiss={onClose}
    >
      <SecretKey {...page} />
    </MessageSheet>
  );
}

function SecretKey({
  secret,
  onSubmit,
  onRequestClose,
}: Pick<TurnOn2FABottomSheetProps, 'secret' | 'onSubmit' | 'onRequestClose'>) {
  const { colors } = useTheme();
  const { triggerLight } = useHaptics();
  const hasSecret = secret !== '';
  // What the call returns serves as the effect's cleanup, which runs when the key becomes empty or
  // the component unmounts. The dependency is the boolean, so swapping one key for another doesn't
  // rerun it.
  useEffect(() => (hasSecret ? hideInRecentApplications() : undefined), [hasSecret]);
  const [isCopied, setCopied] = useState(false);
  // Copying again while "Copied!" shows changes no state, so the first timer goes on: after copies
  // at 0 and 1500 ms, the label returns at 2000 ms.
  useEffect(() => {
    if (!isCopied) return;
    const timer = setTimeout(() => setCopied(false), COPIED_MS);
    return () => clearTimeout(timer);
  }, [isCopied]);
  const copy = async () => {
    // Copies the key as received, not in the upper case shown. Without success there is neither a
    // haptic nor a new label.
    if (!(await copyText(secret, { isSecret: true }))) return;
    triggerLight();
    setCopied(true);
  };
  return (
    <>
      <View style={[styles.key, { backgroundColor: colors.bgApp }]}>
        <Typography selectable align="center" variant="h3" weight="500">
          {secret.toUpperCase() || 'Loading secret key...'}
        </Typography>
      </View>
      <SettingsGroup>
        <SettingsCardRow
          label={isCopied ? 'Copied!' : 'Copy code'}
          labelColor={COPY_BLUE}
          disabled={!hasSecret}
          onPress={copy}
        />
      </SettingsGroup>
      <Button title="Submit" fullWidth onPress={onSubmit} />
      <Button title="Cancel" variant="secondary" fullWidth onPress={onRequestClose} />
    </>
  );
}

const COPY_BLUE = '#0088FF';

const styles = StyleSheet.create({
  key: { borderRadius: 20, paddingHorizontal: 16, paddingVertical: 20 },
});
