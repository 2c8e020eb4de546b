import { ScrollView, StyleSheet, View } from 'react-native';
import type { Person } from '@/mail/records';
import { KEEPS_FIELD_FOCUSED } from '@/platform/keyboardFocus';
import { Avatar } from '@/ui/avatar';
import { Touchable } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface SuggestionsProps {
  suggestions: readonly Person[];
  onPick: (suggestion: Person) => void;
}

/** Whom the letter could be meant for. */
export function Suggestions({ suggestions, onPick }: SuggestionsProps) {
  const { colors } = useTheme();
  return (
    <ScrollView {...KEEPS_FIELD_FOCUSED} keyboardShouldPersistTaps="always" style={styles.list}>
      {suggestions.map((suggestion) => {
        const { address, name } = suggestion;
        return (
          <Touchable
            key={address}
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
      })}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 0, flexShrink: 1 },
  suggestion: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 16,
    paddingVertical: 8,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  texts: { flex: 1 },
  name: { fontSize: 15, lineHeight: 20 },
  address: { fontSize: 14, lineHeight: 19 },
});
