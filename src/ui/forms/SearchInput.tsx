/*
 * A controlled text field with a search icon and a button to clear it. It keeps no text itself:
 * typing and clearing both go out through `onChangeText`, and the field shows a change only when
 * the parent passes the new text back as `value`. The clear button exists only while `value` has
 * text.
 */
import { useRef } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { Touchable } from '../controls';
import { Glyph } from '../icons';
import { useTheme } from '../theme';

interface SearchInputProps {
  value: string;
  onChangeText: (text: string) => void;
  /**
   * Serves as the accessibility label too, so it must make sense when read aloud.
   */
  placeholder: string;
}

/** The field above a list that filters it while the user types. */
export function SearchInput({ value, onChangeText, placeholder }: SearchInputProps) {
  const { colors } = useTheme();
  const field = useRef<TextInput>(null);
  const clear = () => {
    onChangeText('');
    // A press on the button can take the focus from the field. Giving it back lets the user type
    // the next search at once.
    field.current?.focus();
  };
  return (
    <View style={[styles.field, { backgroundColor: colors.bgSurface }]}>
      <Glyph name="search" size={20} color={colors.iconSecondary} />
      <TextInput
        ref={field}
        accessibilityLabel={placeholder}
        allowFontScaling={false}
        autoCapitalize="none"
        autoComplete="off"
        autoCorrect={false}
        onChangeText={onChangeText}
        placeholder={placeholder}
        placeholderTextColor={colors.textTertiary}
        returnKeyType="search"
        style={[styles.text, { color: colors.textPrimary }]}
        value={value}
      />
      {value !== '' && (
        <Touchable accessibilityLabel="Clear search" hitSlop={8} onPress={clear} style={styles.clear}>
          <Glyph name="cross" size={16} color={colors.iconSecondary} />
        </Touchable>
      )}
    </View>
  );
}

/**
 * `minWidth: 0` lets a long text shrink within the row instead of pushing out the clear button.
 */
const styles = StyleSheet.create({
  field: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingLeft: 14,
    borderRadius: 22,
  },
  text: { flex: 1, minWidth: 0, height: '100%', padding: 0, fontFamily: 'Inter_18pt-Regular', fontSize: 16 },
  clear: { width: 44, height: '100%', alignItems: 'center', justifyContent: 'center' },
});
