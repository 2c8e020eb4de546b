/*
 * Shows a half-height sheet with fixed texts about reviewing sessions; its button only calls
 * `onRequestClose`, and the owner opens and closes the sheet through `ref`.
 */
import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/ui/controls';
import { MessageSheet } from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';

/**
 * Kept outside the component so that every render passes the same array.
 */
const DETENTS = [0.5];

interface ActiveSessionsInfoBottomSheetProps {
  ref: Ref<BottomSheetHandle>;
  onRequestClose: () => void;
}

export function ActiveSessionsInfoBottomSheet({ ref, onRequestClose }: ActiveSessionsInfoBottomSheetProps) {
  return (
    <MessageSheet
      ref={ref}
      detents={DETENTS}
      title="Active sessions"
      texts={[
        'Review and manage your active sessions.',
        "For your security, sign out from any devices and locations you don't recognize",
      ]}
    >
      <View style={styles.room} />
      <Button title="Got it" fullWidth onPress={onRequestClose} />
    </MessageSheet>
  );
}

/**
 * The growing empty view takes up spare height between the texts and the button.
 */
const styles = StyleSheet.create({ room: { flex: 1 } });
