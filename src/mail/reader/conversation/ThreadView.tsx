import { type ReactElement, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTheme } from '@/ui/theme';
import { ThreadsList, type ThreadsListProps } from '../thread/ThreadsList';
import { KeptPlace } from './KeptPlace';
import type { Conversation } from './useConversation';
import { ThreadPlacesProvider } from './useThreadPlaces';
import type { ThreadScroll } from './useThreadScroll';

/** In a thread with at least this many messages, the earlier ones are hidden behind a button. */
const LONG_THREAD = 8;

export const startsCollapsed = ({ previous, next }: Conversation): boolean =>
  next.length === 0 && previous.length + 1 >= LONG_THREAD;

interface ThreadViewProps {
  conversation: Conversation;
  /** The size of the thread according to the folder's list. */
  knownSize: number;
  scroll: ThreadScroll;
  /** Must stay the same objects: each change renders every row. */
  handlers: Omit<ThreadsListProps, 'threads' | 'onThreadLayout'>;
  /** The open message. */
  children: ReactElement;
}

const TAB_BAR_HEIGHT = 56;

/** Placeholders for the earlier messages, so that the open one doesn't move when they arrive. */
function PendingRows({ threadSize }: { threadSize: number }) {
  const { colors } = useTheme();
  const count = threadSize >= LONG_THREAD ? 2 : threadSize - 1;
  return Array.from({ length: Math.max(0, count) }, (_, place) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: all placeholders are the same
    <View key={place} style={[styles.pending, { backgroundColor: colors.bgSurface }]} />
  ));
}

/** Decided once, when the thread is known: messages that arrive later must not hide what the user is reading. */
function useStartsCollapsed(conversation: Conversation): boolean {
  const [decided, setDecided] = useState<boolean>();
  if (decided === undefined && conversation.hasOthers) setDecided(startsCollapsed(conversation));
  return decided ?? false;
}

/** The open message between the earlier and the later ones of its thread. */
export function ThreadView({ conversation, knownSize, scroll, handlers, children }: ThreadViewProps) {
  const insets = useSafeAreaInsets();
  const { previous, next, isPending } = conversation;
  const isCollapsed = useStartsCollapsed(conversation);
  return (
    <ThreadPlacesProvider value={scroll.places}>
      <ScrollView
        ref={scroll.scrollView}
        onLayout={scroll.measureViewport}
        onScroll={scroll.followScroll}
        scrollEventThrottle={16}
        showsVerticalScrollIndicator={false}
        bounces={false}
        overScrollMode="never"
      >
        <View ref={scroll.content} collapsable={false}>
          <View ref={scroll.sections.previous} collapsable={false}>
            {isPending && <PendingRows threadSize={knownSize} />}
            <ThreadsList
              {...handlers}
              threads={previous}
              collapsedByDefault={isCollapsed}
              expandRequest={scroll.expandRequest}
              onThreadLayout={scroll.measurePreviousRow}
            />
          </View>
          <KeptPlace
            above={previous.map(({ id }) => id).join()}
            view={scroll.sections.open}
            onMoved={scroll.keepOpenMessage}
          >
            {children}
          </KeptPlace>
          <View ref={scroll.sections.next} collapsable={false} style={styles.next}>
            <ThreadsList
              {...handlers}
              threads={next}
              expandRequest={scroll.expandRequest}
              attachedLastItemBottomFillHeight={TAB_BAR_HEIGHT + insets.bottom}
              onThreadLayout={scroll.measureNextRow}
            />
          </View>
        </View>
      </ScrollView>
    </ThreadPlacesProvider>
  );
}

const styles = StyleSheet.create({
  next: { marginTop: 4 },
  pending: { height: 80, borderRadius: 24, marginBottom: 4 },
});
