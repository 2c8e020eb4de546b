import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { guardAccount } from '@/accounts/accountGuard';
import {
  useAddSenderToBlacklistMutation,
  useLazyGetSendersCountQuery,
  useLazyGetSendersQuery,
} from '@/addresses/blocked/blacklistApi';
import { Button } from '@/ui/controls';
import { AS_HIGH_AS_CONTENT, BottomSheetComponent, type BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { showBlacklistToast, showErrorToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';

interface Sender {
  address: string;
  name: string | null;
}

export interface BlockSenderHandle {
  present: (sender: Sender) => void;
  dismiss: () => void;
}

/** Asks before all further mail of somebody is turned away. */
export function BlockSenderBottomSheet({ ref }: { ref?: Ref<BlockSenderHandle> }) {
  const { colors } = useTheme();
  const sheet = useRef<BottomSheetHandle>(null);
  const [sender, setSender] = useState<Sender | null>(null);
  const [addSender, { isLoading }] = useAddSenderToBlacklistMutation();
  const [getSenders] = useLazyGetSendersQuery();
  const [getSendersCount] = useLazyGetSendersCountQuery();
  const dismiss = () => void sheet.current?.dismiss();

  useImperativeHandle(ref, () => ({
    present: (next) => {
      setSender(next);
      void sheet.current?.present();
    },
    dismiss,
  }));

  const block = async () => {
    if (!sender) return;
    const account = guardAccount();
    const { error } = await addSender({ address: sender.address, name: sender.name || null });
    if (!account.isCurrent()) return;
    if (error) return showErrorToast('Failed to block sender');
    dismiss();
    showBlacklistToast(true);
    // The sender is blocked, whatever becomes of these.
    void getSenders();
    void getSendersCount();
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
          title={isLoading ? 'Blocking...' : 'Block sender'}
          fullWidth
          loading={isLoading}
          disabled={isLoading}
          onPress={block}
        />
        <Button title="Cancel" variant="secondary" fullWidth disabled={isLoading} onPress={dismiss} />
      </View>
    </BottomSheetComponent>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingBottom: 16, gap: 8 },
  title: { letterSpacing: -0.4 },
  text: { marginBottom: 24 },
});
