import { FlashList } from '@shopify/flash-list';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';
import { RainbowLoader } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { getMessageKey } from '../../lists/messageList';
import type { SearchContentProps } from '../types';
import { EmptySearchResults } from './EmptySearchResults';
import { SearchResultRow } from './SearchResultRow';
import { ContactRow, RecentSearchRow } from './SearchRows';
import { SectionTitle } from './SectionTitle';
import { findContacts, getSearchPresentation } from './searchPresentation';

const appearing = FadeIn.duration(280);

/** A touch reaches a row although the keyboard is up; dragging puts the keyboard away. */
const keyboardManners = { keyboardDismissMode: 'on-drag', keyboardShouldPersistTaps: 'handled' } as const;

/** Lies over the folder's list while the search is open. */
export const SearchContent = memo(function SearchContent(props: SearchContentProps) {
  const { colors } = useTheme();
  return (
    <View
      role="region"
      accessibilityLabel="Search results"
      style={[styles.surface, { backgroundColor: colors.bgSurface }]}
    >
      {getSearchPresentation(props.searchText) === 'recent' ? (
        <RecentSearches {...props} />
      ) : (
        <SearchResults {...props} />
      )}
    </View>
  );
});

function RecentSearches({
  searchHistory,
  onSelectHistory,
  onRemoveHistory,
  contentBottomInset = 0,
}: SearchContentProps) {
  if (searchHistory.length === 0) return null;
  return (
    <Animated.ScrollView
      {...keyboardManners}
      entering={appearing}
      contentContainerStyle={{ paddingBottom: contentBottomInset }}
    >
      <SectionTitle title="Recent searches" />
      {searchHistory.map((text, index) => (
        <RecentSearchRow
          key={text}
          text={text}
          onPress={() => onSelectHistory(text, index)}
          onRemove={() => onRemoveHistory(text)}
        />
      ))}
    </Animated.ScrollView>
  );
}

function SearchResults({
  searchText,
  suggestions,
  isSearching,
  hasFailed,
  messages,
  draftMailboxIds,
  onSelectSuggestion,
  onSelectMessage,
  contentBottomInset = 0,
}: SearchContentProps) {
  const { colors } = useTheme();
  const contacts = findContacts(suggestions, searchText);
  if (contacts.length === 0 && messages.length === 0) {
    if (!isSearching) return <EmptySearchResults {...{ hasFailed, contentBottomInset }} />;
    return (
      <View accessibilityRole="progressbar" accessibilityLabel="Searching" style={styles.busy}>
        <RainbowLoader size={48} strokeWidth={4} />
      </View>
    );
  }

  const hasQuickResults =
    messages.length > 0 && getSearchPresentation(searchText) === 'contacts-and-messages';
  return (
    <FlashList
      {...keyboardManners}
      data={messages}
      keyExtractor={({ mailbox, id }) => getMessageKey(mailbox, id)}
      contentContainerStyle={{ paddingBottom: contentBottomInset }}
      ListHeaderComponent={
        <>
          {contacts.length > 0 && <SectionTitle title="Contacts" />}
          {contacts.map((contact, index) => (
            <ContactRow
              key={contact.address}
              contact={contact}
              onPress={() => onSelectSuggestion(contact, index)}
            />
          ))}
          {contacts.length > 0 && hasQuickResults && (
            <View style={[styles.divider, { backgroundColor: colors.borderDividerStroke }]} />
          )}
          {hasQuickResults && <SectionTitle title="Quick results" />}
        </>
      }
      extraData={searchText}
      renderItem={({ item, index }) => (
        <SearchResultRow
          message={item}
          index={index}
          highlightText={searchText.trim()}
          isDraft={Boolean(item.isDraft) || draftMailboxIds.has(item.mailbox)}
          onSelect={onSelectMessage}
        />
      )}
    />
  );
}

const styles = StyleSheet.create({
  surface: { flex: 1 },
  busy: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  divider: { height: StyleSheet.hairlineWidth, marginHorizontal: 16, marginTop: 8 },
});
