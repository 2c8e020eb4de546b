/*
 * Lets the user pick message filters and one alias as a draft, and writes both to the store when
 * the apply button is pressed. The draft starts as a copy of the store's values at mounting and
 * lives in local state, so closing the sheet without applying changes nothing in the list. Rows
 * only edit the draft. The aliases themselves are read live from the store, so a change to them
 * redraws the rows while the draft stays as it is.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AliasTypeIcon } from '@/addresses';
import { aliasDisplayName } from '@/addresses/aliases/aliasDisplayName';
import { aliasActions } from '@/addresses/aliases/aliasSlice';
import { getVisibleAliases } from '@/addresses/aliases/visibleAliases';
import { normalizeMessageFilters } from '@/mail/lists/messageList';
import { messageActions } from '@/mail/lists/messageSlice';
import type { MessageFilterWord } from '@/mail/lists/types';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { GlassIconButton } from '@/ui/glass';
import { Icon, type IconName } from '@/ui/icons';
import {
  BOTTOM_SHEET_HEADER_CONTENT_TOP,
  BottomSheetHeader,
  dismissSheet,
  SheetName,
  SheetScrollView,
} from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { BlockRow, RowBlock, SHEET_ACCENT } from '../sheets/RowBlock';

/**
 * The rows appear in this order. `word` is the value that goes into the stored filter.
 */
const WORDS: readonly { word: MessageFilterWord; title: string; icon: IconName }[] = [
  { word: 'unread', title: 'Unread', icon: 'unread' },
  { word: 'attachments', title: 'With attachments', icon: 'attachments' },
  { word: 'starred', title: 'Starred', icon: 'starred' },
  { word: 'encrypted', title: 'Encrypted', icon: 'encrypted' },
];

/** The list changes only when the user applies the choices. */
export function FilterChoices() {
  const dispatch = useAppDispatch();
  // Added to the bottom padding so that the last row can scroll clear of the system's area: an
  // inset of 34 gives 66.
  const { bottom } = useSafeAreaInsets();
  const { colors } = useTheme();
  // Shared by the header and the scroll view, so the header can follow the scrolling without a
  // React render for each movement.
  const scrollY = useSharedValue(0);
  const filter = useAppSelector((state) => state.message.filter);
  const selectedAlias = useAppSelector((state) => state.alias.selected);
  const aliases = useAppSelector((state) => state.alias.data);
  // The stored filter can be the word 'all' as well as a list, so it is normalized to a list here.
  // The initializer runs at mounting only, and later changes in the store do not overwrite the
  // user's choices.
  const [words, setWords] = useState<readonly MessageFilterWord[]>(() => normalizeMessageFilters(filter));
  // `undefined` stands for all aliases.
  const [aliasId, setAliasId] = useState(selectedAlias?.id);

  // Builds a new array, which React needs to notice the change. From ['unread'], toggling
  // 'starred' gives ['unread', 'starred'], and toggling 'unread' then gives ['starred'].
  const toggleWord = (word: MessageFilterWord) =>
    setWords(words.includes(word) ? words.filter((other) => other !== word) : [...words, word]);
  // Pressing the chosen alias again returns to all aliases, although the rows have the radio role.
  const toggleAlias = (id: string) => setAliasId(id === aliasId ? undefined : id);
  const apply = () => {
    // An empty choice is stored as 'all', not as an empty list. The copy turns the readonly array
    // into a mutable one.
    dispatch(messageActions.setFilter(words.length > 0 ? [...words] : 'all'));
    // The id is looked up among the current aliases. If the alias has disappeared since it was
    // chosen, the result is null, the same as for all aliases.
    dispatch(aliasActions.setSelected(aliases.find(({ id }) => id === aliasId) ?? null));
    void dismissSheet(SheetName.Filter);
  };

  // Can be undefined, and then its row is left out.
  const mainAddress = aliases.find(({ main, active }) => main && active);
  // The alias section needs at least one active address of a type other than 'hidden-alias'.
  // Without one, the sheet offers the words alone.
  return (
    <>
      <BottomSheetHeader
        placement="overlay"
        title="Filter"
        titleStyle={styles.title}
        scrollY={scrollY}
        right={
          <GlassIconButton
            icon="apply"
            accessibilityLabel="Apply filters"
            fill={SHEET_ACCENT}
            onPress={apply}
          />
        }
      />
      <SheetScrollView
        scrollY={scrollY}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.content, { paddingBottom: bottom + 32 }]}
      >
        <RowBlock>
          {WORDS.map(({ word, title, icon }) => (
            <BlockRow
              key={word}
              role="checkbox"
              icon={<Icon name={icon} size={22} />}
              title={title}
              isChosen={words.includes(word)}
              onPress={() => toggleWord(word)}
            />
          ))}
        </RowBlock>
        {aliases.some(({ active, addressType }) => active && addressType !== 'hidden-alias') && (
          <>
            <Typography
              accessibilityRole="header"
              variant="caption"
              weight="500"
              color={colors.textTertiary}
              style={styles.section}
            >
              BY ALIAS
            </Typography>
            <RowBlock>
              <BlockRow
                role="radio"
                icon={<Icon name="aliases" size={22} />}
                title="All aliases"
                isChosen={aliasId === undefined}
                onPress={() => setAliasId(undefined)}
              />
              {mainAddress && (
                <BlockRow
                  role="radio"
                  icon={<Icon name="aliases" size={22} />}
                  title={aliasDisplayName(mainAddress)}
                  detail={mainAddress.address}
                  isChosen={aliasId === mainAddress.id}
                  onPress={() => toggleAlias(mainAddress.id)}
                />
              )}
              {getVisibleAliases(aliases).map((alias, index) => (
                <BlockRow
                  key={alias.id}
                  role="radio"
                  icon={<AliasTypeIcon alias={alias} index={index} size={22} />}
                  title={aliasDisplayName(alias)}
                  detail={alias.address}
                  isChosen={aliasId === alias.id}
                  onPress={() => toggleAlias(alias.id)}
                />
              ))}
            </RowBlock>
          </>
        )}
      </SheetScrollView>
    </>
  );
}

/**
 * The header floats over the scroll view, so the content's top padding keeps the first row from
 * starting beneath it.
 */
const styles = StyleSheet.create({
  content: { paddingTop: BOTTOM_SHEET_HEADER_CONTENT_TOP, paddingHorizontal: 20 },
  section: { paddingHorizontal: 16, paddingTop: 24, paddingBottom: 8, letterSpacing: 0.4 },
  title: { fontSize: 22, lineHeight: 28 },
});
