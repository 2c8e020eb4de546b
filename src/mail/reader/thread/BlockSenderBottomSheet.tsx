/*
 * Asks whether a sender should be blocked, and blocks them on confirmation. The parent opens the
 * sheet through the ref with `present`, which stores the sender; `block` later reads that sender
 * from the state. The result goes through `tellEnd`, which picks one of three endings, and
 * `isBlocking` locks both buttons until that is finished.
 */
import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { blockSender } from '@/addresses/blocked/changeSender';
import { tellEnd } from '@/api/changes';
import { useAppDispatch } from '@/store/hooks';
import { Button } from '@/ui/controls';
import { AS_HIGH_AS_CONTENT, BottomSheetComponent, type BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { showBlacklistToast, showErrorToast, showInfoToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';

interface Sender {
  address: string;
  name: string | null;
}

/**
 * The sheet takes no sender as a prop, so `present` is the way to name one.
 */
export interface BlockSenderHandle {
  present: (sender: Sender) => void;
  dismiss: () => void;
}

/** Asks for confirmation before a sender is blocked. */
export function BlockSenderBottomSheet({ ref }: { ref?: Ref<BlockSenderHandle> }) {
  const { colors } = useTheme();
  const sheet = useRef<BottomSheetHandle>(null);
  // Null until the first `present`. Dismissing doesn't clear it, and the next `present` replaces
  // it.
  const [sender, setSender] = useState<Sender | null>(null);
  const dispatch = useAppDispatch();
  const [isBlocking, setBlocking] = useState(false);
  const dismiss = () => void sheet.current?.dismiss();

  // Has no dependency list, so the handle is rebuilt after each render. Callers should go through
  // the ref each time and not keep the handle.
  useImperativeHandle(ref, () => ({
    present: (next) => {
      setSender(next);
      void sheet.current?.present();
    },
    dismiss,
  }));

  const block = async () => {
    // Nobody to block before the first `present`.
    if (!sender) return;
    setBlocking(true);
    const end = await dispatch(blockSender(sender));
    // Only success closes the sheet. After a failure or an unknown end it stays open, and the user
    // can try again or cancel. The call is awaited so that the buttons stay locked until the user
    // has been told.
    await tellEnd(end, {
      done: () => {
        dismiss();
        showBlacklistToast(true);
      },
      failed: () => showErrorToast('Failed to block sender'),
      unknown: (say) => showInfoToast(say('the sender was blocked')),
    });
    setBlocking(false);
  };

  return (
    <BottomSheetComponent
      ref={sheet}
      detents={AS_HIGH_AS_CONTENT}
      accessibilityLabel="Block messages from sender"
    >
      <View style={styles.content}>
        <Typography
          accessibilityRole="header"
          variant="h2"
          font="secondary"
          weight="700"
          style={styles.title}
        >
          Block messages from sender
        </Typography>
        <Typography color={colors.textSecondary} style={styles.text}>
          Do you want to block all future messages from this sender? You can manage your Blacklist in
          Settings.
        </Typography>
        <Button
          title={isBlocking ? 'Blocking...' : 'Block sender'}
          fullWidth
          loading={isBlocking}
          disabled={isBlocking}
          onPress={block}
        />
        <Button title="Cancel" variant="secondary" fullWidth disabled={isBlocking} onPress={dismiss} />
      </View>
    </BottomSheetComponent>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingBottom: 16, gap: 8 },
  title: { letterSpacing: -0.4 },
  text: { marginBottom: 24 },
});
