/*
 * Shows the search text field with its clear button, and a separate round button that cancels the
 * search. The text is controlled: it comes from the search state and each keystroke goes back
 * there, so nothing is kept here but a ref to the input. That ref serves to focus the field when
 * search mode begins and after clearing.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet, TextInput } from 'react-native';
import { Touchable } from '@/ui/controls';
import { GlassControl } from '@/ui/glass';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import type { SearchMode } from '../search/useSearchMode';
import { ToolbarControl } from './ToolbarControl';
import { CONTROL_HEIGHT } from './toolbarGeometry';

export function SearchField({ searchMode }: { searchMode: SearchMode }) {
  const { isSearchMode, submit, cancel } = searchMode;
  const { searchText, handleChangeText } = searchMode.search;
  const { colors } = useTheme();
  const input = useRef<TextInput>(null);
  // The phone opens its keyboard only for a field that is already on screen, which is so in the next frame.
  useEffect(() => {
    // The field can be mounted outside search mode, while it fades out, and must not take the
    // focus then.
    if (!isSearchMode) return;
    const frame = requestAnimationFrame(() => input.current?.focus());
    // If search mode ends before the frame arrives, the pending focus is dropped, so the keyboard
    // doesn't open for a field that is leaving.
    return () => cancelAnimationFrame(frame);
  }, [isSearchMode]);

  return (
    <>
      <GlassControl isInteractive={false} padding={0} style={styles.capsule}>
        <Glyph name="search" size={20} color={colors.iconSecondary} />
        <TextInput
          ref={input}
          value={searchText}
          onChangeText={handleChangeText}
          onSubmitEditing={submit}
          placeholder="Start typing..."
          placeholderTextColor={colors.textTertiary}
          accessibilityLabel="Search text"
          returnKeyType="search"
          autoComplete="off"
          autoCorrect={false}
          autoCapitalize="none"
          allowFontScaling={false}
          style={[styles.input, { color: colors.textPrimary }]}
        />
        {searchText !== '' && (
          <Touchable
            accessibilityLabel="Clear search"
            hitSlop={8}
            onPress={() => {
              // Emptying the text also removes this button, so the focus goes to the input and the
              // user can type on.
              handleChangeText('');
              input.current?.focus();
            }}
            style={styles.clear}
          >
            <Glyph name="cross" size={16} color={colors.iconSecondary} />
          </Touchable>
        )}
      </GlassControl>
      <ToolbarControl icon="cross" label="Cancel search" onPress={cancel} />
    </>
  );
}

/**
 * The clear button needs no padding beside it: its cross of 16, centred in 44, has 14 on each
 * side, which matches the capsule's left padding.
 */
const styles = StyleSheet.create({
  capsule: { flex: 1, height: CONTROL_HEIGHT, flexDirection: 'row', gap: 8, paddingLeft: 14 },
  input: {
    flex: 1,
    minWidth: 0,
    height: '100%',
    padding: 0,
    fontFamily: 'Inter_18pt-Regular',
    fontSize: 17,
  },
  clear: { width: 44, height: '100%', alignItems: 'center', justifyContent: 'center' },
});
