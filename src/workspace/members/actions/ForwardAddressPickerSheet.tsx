/*
 * Offers a list of addresses to forward mail to, with a first choice of not forwarding at all. The
 * subject held by the sheet supplies the addresses and the current choice, and the picker inside
 * it keeps the typed search and narrows the list on each render. Pressing a row reports its id, or
 * undefined for no forwarding, and then closes the sheet. The back button closes the sheet without
 * reporting anything.
 */
import { type Ref, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Avatar } from '@/ui/avatar';
import { Touchable } from '@/ui/controls';
import { SearchInput } from '@/ui/forms';
import { GlassIconButton } from '@/ui/glass';
import { Icon } from '@/ui/icons';
import {
  GroupRow,
  KEYBOARD_DISMISS_MODE,
  RowDivider,
  SubjectSheet,
  type SubjectSheetHandle,
} from '@/ui/pages';
import { BOTTOM_SHEET_HEADER_CONTENT_TOP, BottomSheetHeader, SheetFlatList } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import type { MemberForwardAddress } from '../../types';
import { DELETE_MEMBER_COPY } from '../list/listTexts';

/**
 * What the sheet is opened with. Without `selectedId` the row for no forwarding is the checked
 * one, because its own id is undefined too. An id that isn't among `addresses` leaves every row
 * unchecked.
 */
export interface ForwardAddressChoice {
  addresses: readonly MemberForwardAddress[];
  selectedId?: string;
}

interface ForwardAddressPickerSheetProps {
  ref: Ref<SubjectSheetHandle<ForwardAddressChoice>>;
  /** Without an id the mail isn't forwarded. */
  onSelect: (addressId?: string) => void;
}

/** Shorter lists have no search field. */
const SEARCH_MIN_COUNT = 7;

export const ForwardAddressPickerSheet = ({ ref, onSelect }: ForwardAddressPickerSheetProps) => (
  <SubjectSheet ref={ref} title={DELETE_MEMBER_COPY.forwardPickerTitle}>
    {(choice, close) => (
      <Picker
        {...choice}
        onBack={close}
        onSelect={(addressId) => {
          // The id is handed over before the sheet closes. Back gets `close` alone, so the caller
          // hears of a choice only when a row was pressed.
          onSelect(addressId);
          close();
        }}
      />
    )}
  </SubjectSheet>
);

/** Null: don't forward. */
type Option = MemberForwardAddress | null;

/**
 * Looks for the typed text anywhere in the address or the member's name, ignoring case and outer
 * spaces, and keeps the order of `addresses`. For example, " Sal " becomes "sal" and finds a
 * member named "Wholesale".
 */
function findOptions(addresses: readonly MemberForwardAddress[], typed: string): Option[] {
  const wanted = typed.trim().toLowerCase();
  // Text made of spaces alone counts as no search. The null row is offered only here, so this list
  // always has a row, while a search without matches gives an empty list and brings up the "no
  // match" row.
  if (wanted === '') return [null, ...addresses];
  // A missing name gives undefined here, which counts as no match, so such an address is still
  // found by its own text.
  return addresses.filter(({ address, memberFullName }) =>
    [address, memberFullName].some((text) => text?.toLowerCase().includes(wanted)),
  );
}

interface PickerProps extends ForwardAddressChoice {
  onSelect: (addressId?: string) => void;
  onBack: () => void;
}

/**
 * The search text lives here and not in the sheet's subject. Whether the search field appears
 * depends on the number of `addresses`, not of `options`: with 7 addresses the field stays even if
 * the text matches only one, and with 6 it isn't shown.
 */
function Picker({ addresses, selectedId, onSelect, onBack }: PickerProps) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  // The header lies over the list, and both must get this same value for the header to follow the
  // list's scrolling.
  const scrollY = useSharedValue(0);
  const [typed, setTyped] = useState('');
  // Derived from the full list each time, so deleting typed letters brings rows back. The rounding
  // of the last row must use the length of this list, since a search changes which row is last.
  const options = findOptions(addresses, typed);
  return (
    <>
      <BottomSheetHeader
        left={<GlassIconButton accessibilityLabel="Back" icon="back" onPress={onBack} />}
        placement="overlay"
        scrollY={scrollY}
        title={DELETE_MEMBER_COPY.forwardPickerTitle}
      />
      <SheetFlatList<Option>
        role="radiogroup"
        aria-label={DELETE_MEMBER_COPY.forwardPickerTitle}
        contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}
        data={options}
        keyboardDismissMode={KEYBOARD_DISMISS_MODE}
        keyExtractor={(option) => option?.addressId ?? 'nobody'}
        ListEmptyComponent={
          <GroupRow isFirst isLast style={styles.empty}>
            <Typography align="center" color={colors.textTertiary}>
              {DELETE_MEMBER_COPY.forwardNoMatch}
            </Typography>
          </GroupRow>
        }
        ListHeaderComponent={
          addresses.length >= SEARCH_MIN_COUNT ? (
            <View style={styles.search}>
              <SearchInput
                onChangeText={setTyped}
                placeholder={DELETE_MEMBER_COPY.forwardSearch}
                value={typed}
              />
            </View>
          ) : null
        }
        renderItem={({ item, index }) => (
          <GroupRow isFirst={index === 0} isLast={index === options.length - 1}>
            {index > 0 && <RowDivider start={68} />}
            <OptionRow
              isSelected={item?.addressId === selectedId}
              onPress={() => onSelect(item?.addressId)}
              option={item}
            />
          </GroupRow>
        )}
        scrollY={scrollY}
        showsVerticalScrollIndicator={false}
      />
    </>
  );
}

interface OptionRowProps {
  option: Option;
  isSelected: boolean;
  onPress: () => void;
}

/**
 * The null option has no avatar, a heavier label and the text for no forwarding. An empty name is
 * treated like a missing one: the avatar is then made from the address, and the second line is
 * left out.
 */
function OptionRow({ option, isSelected, onPress }: OptionRowProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityRole="radio"
      aria-checked={isSelected}
      onPress={onPress}
      style={[styles.option, isSelected && { backgroundColor: colors.bgSurfaceHovered }]}
      testID="workspace-users-forward-option"
    >
      {option && <Avatar name={option.memberFullName || option.address} />}
      <View style={styles.texts}>
        <Typography ellipsizeMode="middle" numberOfLines={1} weight={option ? '400' : '500'}>
          {option?.address ?? DELETE_MEMBER_COPY.forwardNone}
        </Typography>
        {option?.memberFullName ? (
          <Typography color={colors.textTertiary} numberOfLines={1} variant="body2">
            {option.memberFullName}
          </Typography>
        ) : null}
      </View>
      {isSelected && <Icon name="checkmark" color={colors.textLink} size={20} />}
    </Touchable>
  );
}

/**
 * The top padding of `content` keeps the first row clear of the header that lies over the list.
 * The bottom padding is added in the picker, since it depends on the device: an inset of 34 gives
 * 34 + 24 = 58.
 */
const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingTop: BOTTOM_SHEET_HEADER_CONTENT_TOP },
  search: { paddingBottom: 16 },
  empty: { padding: 24 },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 60,
    paddingHorizontal: 16,
    paddingVertical: 10,
  },
  texts: { flex: 1 },
});
