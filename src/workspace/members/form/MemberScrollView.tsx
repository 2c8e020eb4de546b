/*
 * Gives member forms a scroll view that makes room for the keyboard and takes its content insets
 * from the workspace kit.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { KeyboardScrollView } from '@/platform/keyboardRoom';
import { KEYBOARD_DISMISS_MODE } from '@/ui/pages';
import { useWorkspaceContentInsets } from '../../kit';

/** Keeps what follows the focused field visible above the keyboard. */
const ABOVE_KEYBOARD = 120;

export function MemberScrollView({ testID, children }: { testID: string; children: ReactNode }) {
  // The insets come from a hook called within the JSX, so no early return may be put before this
  // one.
  return (
    <KeyboardScrollView
      bottomOffset={ABOVE_KEYBOARD}
      contentContainerStyle={useWorkspaceContentInsets()}
      keyboardDismissMode={KEYBOARD_DISMISS_MODE}
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
      style={styles.scroll}
      testID={testID}
    >
      {children}
    </KeyboardScrollView>
  );
}

const styles = StyleSheet.create({ scroll: { flex: 1 } });
