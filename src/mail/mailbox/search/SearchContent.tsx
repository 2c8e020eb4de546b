/*
 * Shows either the recent searches or the contacts and messages found, depending on what
 * `getSearchPresentation` makes of the current text. Data and handlers both arrive in `mode`: its
 * `search` part feeds the lists, and a tapped row goes back through `contentHandlers`. Contacts
 * are filtered from the suggestions by `findContacts`, both for the list and for the spoken count,
 * so the two agree. The visible part changes with the text, while the status for screen readers
 * stays mounted throughout.
 */
import { StyleSheet, View } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { findMailboxByType } from '@/mail/folders/folderModel';
import { getMessageKey } from '@/mail/lists/messageList';
import { LIST_KEYS } from '@/platform/listKeys';
import { LongList } from '@/platform/longList';
import { useAppSelector } from '@/store/hooks';
import { RainbowLoader } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { HEADER_CORNER, SEARCH_HEADER_HEIGHT } from '../header/Header';
import { useToolbarInset } from '../toolbar/useToolbarInset';
import { EmptySearchResults } from './EmptySearchResults';
import { SearchResultRow } from './SearchResultRow';
import { ContactRow, RecentSearchRow } from './SearchRows';
import { SectionTitle } from './SectionTitle';
import { findContacts, getResultText, getSearchPresentation } from './searchPresentation';
import type { SearchMode } from './useSearchMode';

const appearing = FadeIn.duration(280);

/** The first tap on a row opens it although the keyboard is up. Dragging closes the keyboard. */
const keyboardManners = { keyboardDismissMode: 'on-drag', keyboardShouldPersistTaps: 'handled' } as const;

interface SearchContentProps {
  mode: SearchMode;
}

/** Covers the folder's list while the search is open, and reaches behind the round corners of the header. */
export function SearchContent({ mode }: SearchContentProps) {
  const { colors } = useTheme();
  // This is the lower edge of the header. The surface starts `HEADER_CORNER` above it and has the
  // same amount as top padding, so the content still begins exactly here. If the edge is at 110
  // and the corner is 16, the surface starts at 94 and its content at 110. Change the offset and
  // the padding together.
  const top = useSafeAreaInsets().top + SEARCH_HEADER_HEIGHT;
  return (
    <Animated.View
      {...LIST_KEYS}
      entering={FadeIn.duration(200)}
      exiting={FadeOut.duration(200)}
      role="region"
      accessibilityLabel="Search results"
      style={[styles.surface, { top: top - HEADER_CORNER, backgroundColor: colors.bgSurface }]}
    >
      <SearchStatus search={mode.search} />
      {getSearchPresentation(mode.search.searchText) === 'recent' ? (
        <RecentSearches mode={mode} />
      ) : (
        <SearchResults mode={mode} />
      )}
    </Animated.View>
  );
}

/** Announces the results to a screen reader while the focus stays in the search field. */
function SearchStatus({ search }: { search: SearchMode['search'] }) {
  const { searchText, suggestions, displayMessages, hasMore, isSearching, hasFailed } = search;
  // Contacts and messages are counted together: two contacts and three messages are announced as
  // five results.
  const count = findContacts(suggestions, searchText).length + displayMessages.length;
  // The text is empty while a search runs, so even a repeated search with the same count changes
  // the live region when its answer arrives. A blank field and a failed search announce nothing
  // here.
  const hasAnswer = searchText.trim() !== '' && !isSearching && !hasFailed;
  return (
    <View accessibilityLiveRegion="polite" role="status" style={styles.status}>
      <Typography color="transparent">{hasAnswer ? getResultText(count, hasMore) : ''}</Typography>
    </View>
  );
}

function RecentSearches({ mode }: SearchContentProps) {
  // The texts serve as keys below, so the history must not contain the same text twice.
  const { searchHistory } = mode;
  const { onSelectHistory, onRemoveHistory } = mode.contentHandlers;
  // This hook has to stay above the early return, because hooks must run in the same order on
  // every render, also when the history is empty.
  const contentBottomInset = useToolbarInset();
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

function SearchResults({ mode }: SearchContentProps) {
  const { searchText, suggestions, isSearching, hasFailed, hasMore, displayMessages: messages } = mode.search;
  const { onSelectSuggestion, onSelectMessage } = mode.contentHandlers;
  // Undefined as long as no drafts folder is known. Then the row's own `isDraft` flag decides
  // alone.
  const draftsId = useAppSelector((state) => findMailboxByType(state.mailbox.data, 'drafts')?.id);
  const contentBottomInset = useToolbarInset();
  const { colors } = useTheme();
  const contacts = findContacts(suggestions, searchText);
  // The spinner and the placeholder appear only when there is nothing at all to list. One matching
  // contact is enough to show the list while messages are still being searched, and messages kept
  // from an earlier answer stay visible after a failure.
  if (contacts.length === 0 && messages.length === 0) {
    // A running search takes precedence over an earlier failure, so the failure text gives way to
    // the spinner.
    if (!isSearching)
      return <EmptySearchResults hasFailed={hasFailed} contentBottomInset={contentBottomInset} />;
    return (
      <View accessibilityRole="progressbar" accessibilityLabel="Searching" style={styles.busy}>
        <RainbowLoader size={48} strokeWidth={4} />
      </View>
    );
  }

  // The messages get a title of their own only when the text calls for both groups. The divider
  // also needs at least one contact, otherwise it would stand at the top with nothing above it.
  const hasQuickResults =
    messages.length > 0 && getSearchPresentation(searchText) === 'contacts-and-messages';
  // The contacts are part of the list's header, so they scroll along with the messages. They are
  // not counted in `index`: the first message has index 0 even below three contacts. `extraData`
  // passes on the text because the rows highlight it, although it isn't part of `data`.
  return (
    <LongList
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
      ListFooterComponent={
        hasMore ? (
          <Typography align="center" color={colors.textSecondary} style={styles.more} variant="body2">
            Only the newest results are shown. Add a word to find older ones.
          </Typography>
        ) : null
      }
      extraData={searchText}
      renderItem={({ item, index }) => (
        <SearchResultRow
          message={item}
          index={index}
          highlightText={searchText.trim()}
          isDraft={Boolean(item.isDraft) || item.mailbox === draftsId}
          onSelect={onSelectMessage}
        />
      )}
    />
  );
}

/**
 * The status is clipped to a single transparent point instead of being left out, so that it
 * remains in the tree for screen readers. Being absolute, it takes no room from the content.
 */
const styles = StyleSheet.create({
  status: { position: 'absolute', width: 1, height: 1, overflow: 'hidden' },
  surface: { position: 'absolute', bottom: 0, left: 0, right: 0, paddingTop: HEADER_CORNER },
  more: { paddingHorizontal: 32, paddingVertical: 16 },
  busy: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  divider: { height: StyleSheet.hairlineWidth, marginHorizontal: 16, marginTop: 8 },
});
