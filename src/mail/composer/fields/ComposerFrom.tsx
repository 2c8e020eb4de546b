import { useMemo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppSelector } from '@/store/hooks';
import { Avatar } from '@/ui/avatar';
import { Touchable } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { BottomSheetComponent, type BottomSheetHandle, SheetScrollView } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import type { FromOption } from '../types';
import { FieldRow } from './FieldRow';
import { getFromOptions } from './fromOptions';

const DETENTS = [0.6];

interface ComposerFromProps {
  selectedFrom: FromOption;
  onSelectFrom: (option: FromOption) => void;
}

/** The address that the letter leaves from, and a sheet to choose another. */
export function ComposerFrom({ selectedFrom, onSelectFrom }: ComposerFromProps) {
  const { colors, isDark } = useTheme();
  const sheet = useRef<BottomSheetHandle>(null);
  const profile = useAppSelector((state) => state.user.data);
  const aliases = useAppSelector((state) => state.alias.data);
  const options = useMemo(() => getFromOptions(profile, aliases), [profile, aliases]);
  const canChoose = options.length > 1;
  const name = selectedFrom.name || selectedFrom.address;
  return (
    <FieldRow
      label="From:"
      isFirst
      action={{
        label: `From ${name}`,
        isDisabled: !canChoose,
        onPress: () => void sheet.current?.present(),
      }}
    >
      <View aria-hidden style={[styles.sender, { backgroundColor: colors.bgApp }]}>
        <Avatar name={name} size={24} letterStyle={styles.letter} />
        <Typography numberOfLines={1} style={styles.name}>
          {name}
        </Typography>
        {canChoose && (
          <Glyph name="chevron-down" size={16} color={isDark ? colors.staticWhite : colors.iconSecondary} />
        )}
      </View>
      {canChoose && (
        <BottomSheetComponent ref={sheet} detents={DETENTS} accessibilityLabel="From">
          <SheetScrollView
            role="radiogroup"
            aria-label="From"
            showsVerticalScrollIndicator={false}
            contentContainerStyle={styles.options}
          >
            {options.map((option) => {
              const isSelected = option.id === selectedFrom.id;
              return (
                <Touchable
                  key={option.id}
                  accessibilityRole="radio"
                  aria-checked={isSelected}
                  accessibilityLabel={`${option.name}, ${option.address}`}
                  onPress={() => {
                    onSelectFrom(option);
                    void sheet.current?.dismiss();
                  }}
                  style={[styles.option, { borderColor: colors.borderDividerInSettings }]}
                >
                  <View>
                    <Avatar name={option.name} hideLetter={isSelected} />
                    {isSelected && (
                      <View style={[styles.mark, { backgroundColor: colors.overlayBackdrop }]}>
                        <Glyph name="check" color={colors.staticWhite} />
                      </View>
                    )}
                  </View>
                  <View style={styles.texts}>
                    <Typography numberOfLines={1} style={styles.optionName}>
                      {option.name}
                    </Typography>
                    <Typography
                      numberOfLines={1}
                      ellipsizeMode="middle"
                      color={colors.textSecondary}
                      style={styles.address}
                    >
                      {option.address}
                    </Typography>
                  </View>
                </Touchable>
              );
            })}
          </SheetScrollView>
        </BottomSheetComponent>
      )}
    </FieldRow>
  );
}

const styles = StyleSheet.create({
  sender: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    maxWidth: '78%',
    height: 32,
    paddingLeft: 4,
    paddingRight: 10,
    borderRadius: 24,
    pointerEvents: 'none',
  },
  letter: { fontSize: 12, lineHeight: 18 },
  name: { flexShrink: 1, fontSize: 15, lineHeight: 19 },
  options: { paddingBottom: 20 },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 16,
    paddingVertical: 10,
    borderBottomWidth: 1,
  },
  mark: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 20,
  },
  texts: { flex: 1 },
  optionName: { fontSize: 17, lineHeight: 22 },
  address: { fontSize: 15, lineHeight: 19 },
});
