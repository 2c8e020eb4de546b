/*
 * Presents the sender options as a radio list in a bottom sheet. The parent owns the ref, the
 * options and the selection; a press reports the option and closes the sheet through the same ref
 * that the parent opens it with. The marks for selected and deactivated addresses are worked out
 * for each option by its id.
 */
import type { RefObject } from 'react';
import { StyleSheet, View } from 'react-native';
import { Badge, DEACTIVATED } from '@/addresses';
import type { FromOption } from '@/mail/outbox/types';
import { Avatar } from '@/ui/avatar';
import { Touchable } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { BottomSheetComponent, type BottomSheetHandle, SheetScrollView } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

/**
 * Kept outside the component, so the sheet gets the same array at each render.
 */
const DETENTS = [0.6];

interface SenderSheetProps {
  ref: RefObject<BottomSheetHandle | null>;
  options: readonly FromOption[];
  /**
   * If no option has this id, the list shows no check mark.
   */
  selectedId: string;
  /** The ids of the addresses that are deactivated. */
  deactivated: ReadonlySet<string>;
  /**
   * Also called when the user presses the option that is selected already.
   */
  onSelect: (option: FromOption) => void;
}

/** Lists the addresses that the user can send from. */
export function SenderSheet({ ref, options, selectedId, deactivated, onSelect }: SenderSheetProps) {
  const { colors } = useTheme();
  return (
    <BottomSheetComponent ref={ref} detents={DETENTS} accessibilityLabel="From">
      <SheetScrollView
        role="radiogroup"
        aria-label="From"
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.options}
      >
        {options.map((option) => {
          const isSelected = option.id === selectedId;
          // Changes how the option looks and is read out, where the word stands between name and
          // address. It doesn't stop the user from choosing it.
          const isOff = deactivated.has(option.id);
          return (
            <Touchable
              key={option.id}
              accessibilityRole="radio"
              aria-checked={isSelected}
              accessibilityLabel={[option.name, ...(isOff ? [DEACTIVATED] : []), option.address].join(', ')}
              onPress={() => {
                // The choice is reported first and the closing isn't awaited, so the parent
                // needn't wait for the sheet to be gone.
                onSelect(option);
                void ref.current?.dismiss();
              }}
              style={[styles.option, { borderColor: colors.borderDividerInSettings }]}
            >
              <View>
                <Avatar name={option.name} hideLetter={isSelected} isInactive={isOff} />
                {isSelected && (
                  <View style={[styles.mark, { backgroundColor: colors.overlayBackdrop }]}>
                    <Glyph name="check" color={colors.staticWhite} />
                  </View>
                )}
              </View>
              <View style={styles.texts}>
                <View style={styles.title}>
                  <Typography numberOfLines={1} style={styles.name}>
                    {option.name}
                  </Typography>
                  {isOff && <Badge text={DEACTIVATED} />}
                </View>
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
  );
}

/**
 * The mark covers the whole avatar. The name may shrink, so a long one is cut and leaves room for
 * the badge.
 */
const styles = StyleSheet.create({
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
  title: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  name: { flexShrink: 1, fontSize: 17, lineHeight: 22 },
  address: { fontSize: 15, lineHeight: 19 },
});
