import type { ReactElement } from 'react';
import { ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ThreadsList, type ThreadsListProps } from '../thread/ThreadsList';
import type { Conversation } from './useConversation';
import type { ThreadScroll } from './useThreadScroll';

interface ThreadViewProps {
  conversation: Conversation;
  isCollapsed: boolean;
  scroll: ThreadScroll;
  /** They stay the same objects. */
  handlers: Omit<ThreadsListProps, 'threads' | 'onThreadLayout'>;
  /** The open message. */
  children: ReactElement;
}

const TAB_BAR_HEIGHT = 56;

/** The open message with the earlier and the later ones of its thread around it. */
export function ThreadView({ conversation, isCollapsed, scroll, handlers, children }: ThreadViewProps) {
  const insets = useSafeAreaInsets();
  const { previous, next } = conversation;
  return (
    <ScrollView
      ref={scroll.scrollView}
      onLayout={scroll.measureViewport}
      showsVerticalScrollIndicator={false}
      bounces={false}
      overScrollMode="never"
    >
      <View onLayout={scroll.measurePrevious}>
        <ThreadsList
          {...handlers}
          threads={previous}
          collapsedByDefault={isCollapsed}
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
