/*
 * Shows suggested people as a scrolling list of equally high rows and hands the tapped one back
 * through `onPick`. It keeps no state of its own: the rows follow `suggestions` in the order
 * given. Because the row height is fixed, the list can compute where a row lies without measuring
 * it.
 */
import { FlatList, StyleSheet, View } from 'react-native';
import type { Person } from '@/mail/records';
import { KEEPS_FIELD_FOCUSED } from '@/platform/keyboardFocus';
import { Avatar } from '@/ui/avatar';
import { Touchable } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface SuggestionsProps {
  /**
   * The address serves as the row key, so an address may occur here only once.
   */
  suggestions: readonly Person[];
  onPick: (suggestion: Person) => void;
}

/**
 * The layout arithmetic and the row style share this height, so the row at index 10 starts at 570.
 * A margin between rows would put the computed offsets out of step with the screen.
 */
const ROW_HEIGHT = 57;
const ROWS_IN_SIGHT = 12;

/** Suggested recipients. One typed character may match hundreds of contacts, so only the visible rows are rendered. */
export function Suggestions({ suggestions, onPick }: SuggestionsProps) {
  const { colors } = useTheme();
  return (
    <FlatList
      {...KEEPS_FIELD_FOCUSED}
      keyboardShouldPersistTaps="always"
      data={suggestions}
      keyExtractor={({ address }) => address}
      getItemLayout={(_suggestions, index) => ({ index, length: ROW_HEIGHT, offset: index * ROW_HEIGHT })}
      initialNumToRender={ROWS_IN_SIGHT}
      maxToRenderPerBatch={ROWS_IN_SIGHT}
      windowSize={3}
      style={styles.list}
      renderItem={({ item: suggestion }) => {
        // Where the name is just the address, the accessibility label holds it once instead of
        // twice.
        const { address, name } = suggestion;
        return (
          <Touchable
            accessibilityLabel={name === address ? address : `${name}, ${address}`}
            onPress={() => onPick(suggestion)}
            style={[styles.suggestion, { borderColor: colors.borderDividerInSettings }]}
          >
            <Avatar name={name || address} />
            <View style={styles.texts}>
              <Typography weight="600" numberOfLines={1} style={styles.name}>
                {name}
              </Typography>
              <Typography numberOfLines={1} color={colors.textSecondary} style={styles.address}>
                {address}
              </Typography>
            </View>
          </Touchable>
        );
      }}
    />
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 0, flexShrink: 1 },
  suggestion: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    height: ROW_HEIGHT,
    marginHorizontal: 16,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  texts: { flex: 1 },
  name: { fontSize: 15, lineHeight: 20 },
  address: { fontSize: 14, lineHeight: 19 },
});
