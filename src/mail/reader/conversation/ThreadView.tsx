import type { ReactElement } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTheme } from '@/ui/theme';
import { ThreadsList, type ThreadsListProps } from '../thread/ThreadsList';
import type { Conversation } from './useConversation';
import type { ThreadScroll } from './useThreadScroll';

/** A thread of so many messages starts with the earlier ones folded away. */
const LONG_THREAD = 8;

export const startsCollapsed = ({ previous, next }: Conversation): boolean =>
  next.length === 0 && previous.length + 1 >= LONG_THREAD;

interface ThreadViewProps {
  conversation: Conversation;
  /** How many messages the thread had in its list. */
  knownSize: number;
  scroll: ThreadScroll;
  /** They stay the same objects. */
  handlers: Omit<ThreadsListProps, 'threads' | 'onThreadLayout'>;
  /** The open message. */
  children: ReactElement;
}

const TAB_BAR_HEIGHT = 56;

/** Keep the place of the earlier messages, so that the open one does not move when they come. */
function PendingRows({ threadSize }: { threadSize: number }) {
  const { colors } = useTheme();
  const count = threadSize >= LONG_THREAD ? 2 : threadSize - 1;
  return Array.from({ length: Math.max(0, count) }, (_, place) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: one is like the other
    <View key={place} style={[styles.pending, { backgroundColor: colors.bgSurface }]} />
  ));
}

/** The open message with the earlier and the later ones of its thread around it. */
export function ThreadView({ conversation, knownSize, scroll, handlers, children }: ThreadViewProps) {
  const insets = useSafeAreaInsets();
  const { previous, next, isPending } = conversation;
  return (
    <ScrollView
      ref={scroll.scrollView}
      onLayout={scroll.measureViewport}
      showsVerticalScrollIndicator={false}
      bounces={false}
      overScrollMode="never"
    >
      <View onLayout={scroll.measurePrevious}>
        {isPending && <PendingRows threadSize={knownSize} />}
        <ThreadsList
          {...handlers}
          threads={previous}
          collapsedByDefault={startsCollapsed(conversation)}
          expandRequest={scroll.expandRequest}
          onThreadLayout={scroll.measurePreviousRow}
        />
      </View>
      {children}
      <View onLayout={scroll.measureNext} style={{ marginTop: 4 }}>
        <ThreadsList
          {...handlers}
          threads={next}
          expandRequest={scroll.expandRequest}
          attachedLastItemBottomFillHeight={TAB_BAR_HEIGHT + insets.bottom}
          onThreadLayout={scroll.measureNextRow}
        />
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({ pending: { height: 80, borderRadius: 24, marginBottom: 4 } });
