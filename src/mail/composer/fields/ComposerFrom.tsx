/*
 * Builds the From row out of the store and the letter's current sender. The default sender and the
 * known addresses become the options, the aliases tell which addresses are deactivated, and both
 * go to a sheet that is mounted on demand. The chosen option goes straight to onSelectFrom; the
 * selection isn't kept here.
 */
import { useMemo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { shallowEqual } from 'react-redux';
import { getKnownAddresses } from '@/addresses/known/known';
import type { FromOption } from '@/mail/outbox/types';
import { getDefaultSender } from '@/mail/outbox/writing/sender';
import { useAppSelector } from '@/store/hooks';
import { Avatar } from '@/ui/avatar';
import { useOnDemand } from '@/ui/hooks';
import { Glyph } from '@/ui/icons';
import type { BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { findDeactivated, getFromOptions, nameSender } from '../sender/fromOptions';
import { FieldRow } from './FieldRow';
import { SenderSheet } from './SenderSheet';

interface ComposerFromProps {
  selectedFrom: FromOption;
  onSelectFrom: (option: FromOption) => void;
}

/** Shows the address that the letter is sent from, and a sheet to choose another. */
export function ComposerFrom({ selectedFrom, onSelectFrom }: ComposerFromProps) {
  const { colors, isDark } = useTheme();
  const sheet = useRef<BottomSheetHandle>(null);
  const [isSheetMounted, mountSheet] = useOnDemand();
  // Compared field by field, so a new object with the same content causes no render and leaves the
  // options below as they are.
  const main = useAppSelector(getDefaultSender, shallowEqual);
  const known = useAppSelector(getKnownAddresses);
  // The fallback array is made inside the memo, since a new one in the dependencies would undo it
  // at each render.
  const options = useMemo(() => getFromOptions(main, known ?? []), [main, known]);
  const aliases = useAppSelector((state) => state.alias.data);
  const deactivated = useMemo(() => findDeactivated(aliases), [aliases]);
  // With a single option the row can't be pressed and shows no chevron.
  const canChoose = options.length > 1;
  const name = nameSender(selectedFrom, options);
  return (
    <FieldRow
      label="From:"
      isFirst
      action={{
        label: `From ${name}`,
        isDisabled: !canChoose,
        // The ref is empty until the sheet has been mounted, so mounting is awaited before
        // present.
        onPress: async () => {
          await mountSheet();
          void sheet.current?.present();
        },
      }}
    >
      <View aria-hidden style={[styles.sender, { backgroundColor: colors.bgApp }]}>
        <Avatar
          name={name}
          size={24}
          isInactive={deactivated.has(selectedFrom.id)}
          letterStyle={styles.letter}
        />
        <Typography numberOfLines={1} style={styles.name}>
          {name}
        </Typography>
        {canChoose && (
          <Glyph name="chevron-down" size={16} color={isDark ? colors.staticWhite : colors.iconSecondary} />
        )}
      </View>
      {isSheetMounted && (
        <SenderSheet
          ref={sheet}
          deactivated={deactivated}
          options={options}
          selectedId={selectedFrom.id}
          onSelect={onSelectFrom}
        />
      )}
    </FieldRow>
  );
}

/**
 * The pill ignores presses, so they reach the row's pressable area that lies behind it.
 */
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
});
