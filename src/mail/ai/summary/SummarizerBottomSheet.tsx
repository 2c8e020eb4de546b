/*
 * Shows a summary in a bottom sheet, with a button to copy it. The outer component owns the sheet,
 * and the inner one the header, the scrolling and the choice between a waiting sign and the text.
 * While text streams in, each growth of the content scrolls to its end, until the user drags.
 */
import { type Ref, useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { GlassControl } from '@/ui/glass';
import { Icon } from '@/ui/icons';
import {
  BOTTOM_SHEET_HEADER_CONTENT_TOP,
  BottomSheetComponent,
  type BottomSheetHandle,
  BottomSheetHeader,
  SheetScrollView,
  type SheetScrollViewHandle,
} from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { AI_SHEET_TITLE } from '../sheetStyles';
import { AnimatedSummaryList } from './AnimatedSummaryList';
import { TypingDots } from './TypingDots';

/**
 * The caller does the copying and holds `isCopiedSummary`; here it only selects the icon.
 */
interface SummaryProps {
  summaryHtml: string;
  isStreaming?: boolean;
  isCopiedSummary: boolean;
  onCopy: () => void;
}

interface SummarizerBottomSheetProps extends SummaryProps {
  ref?: Ref<BottomSheetHandle>;
  /** The sheet has closed. */
  onClose?: () => void;
}

/**
 * Kept outside the component, so that the sheet gets the same array on each render.
 */
const HALF = [0.5];

/**
 * `ref` and `onClose` belong to the sheet; everything else goes on to `Summary`.
 */
export function SummarizerBottomSheet({ ref, onClose, ...summary }: SummarizerBottomSheetProps) {
  return (
    <BottomSheetComponent
      ref={ref}
      detents={HALF}
      contentStyle={styles.sheet}
      accessibilityLabel="Summary"
      onClose={onClose}
    >
      <Summary {...summary} />
    </BottomSheetComponent>
  );
}

function Summary({ summaryHtml, isStreaming = false, isCopiedSummary, onCopy }: SummaryProps) {
  const { colors } = useTheme();
  const scrollY = useSharedValue(0);
  const content = useRef<SheetScrollViewHandle>(null);
  // `onContentSizeChange` reports only the content's size, so the height of the view is remembered
  // here. A ref avoids a render for each layout.
  const viewHeight = useRef(0);
  /** The sheet scrolls along with the arriving text until the user scrolls. */
  const isFollowing = useRef(true);
  // A new stream starts at the top and follows again, even if the user scrolled away during the
  // last one.
  useEffect(() => {
    // When a stream ends, nothing moves and readers keep their place.
    if (!isStreaming) return;
    isFollowing.current = true;
    content.current?.scrollTo({ y: 0, animated: false });
  }, [isStreaming]);

  // True only until the first text arrives. An empty summary without a stream goes to the list,
  // which then shows nothing.
  const isWaiting = isStreaming && summaryHtml === '';
  return (
    <>
      <BottomSheetHeader
        placement="overlay"
        title="Summary"
        titleStyle={AI_SHEET_TITLE}
        topInset={4}
        scrollY={scrollY}
        right={
          <GlassControl
            accessibilityLabel="Copy summary"
            cornerRadius={22}
            padding={0}
            disabled={isStreaming}
            onPress={onCopy}
            style={styles.copy}
          >
            <Icon
              name={isCopiedSummary ? 'copied' : 'copy'}
              size={22}
              color={colors.textPrimary}
              style={isStreaming && styles.dimmed}
            />
          </GlassControl>
        }
      />
      <SheetScrollView
        ref={content}
        scrollY={scrollY}
        showsVerticalScrollIndicator={false}
        onLayout={({ nativeEvent }) => {
          viewHeight.current = nativeEvent.layout.height;
        }}
        onContentSizeChange={(_width, height) => {
          // Content that grows after the stream has ended no longer scrolls the sheet.
          if (!isStreaming || !isFollowing.current) return;
          // Content of 900 in a view of 600 scrolls to 300. Content of 400 would give -200, so it
          // stays at 0 and isn't animated.
          const end = Math.max(height - viewHeight.current, 0);
          content.current?.scrollTo({ y: end, animated: end > 0 });
        }}
        onScrollBeginDrag={() => {
          // Only a finger's drag triggers this; `scrollTo` does not, so following can't switch
          // itself off. It stays off until the next stream begins.
          isFollowing.current = false;
        }}
        contentContainerStyle={styles.content}
      >
        {isWaiting ? (
          <View accessibilityRole="progressbar" style={styles.waiting}>
            <TypingDots />
            <Typography color={colors.textTertiary} style={styles.waitingText}>
              Generating summary...
            </Typography>
          </View>
        ) : (
          <AnimatedSummaryList htmlContent={summaryHtml} isStreaming={isStreaming} />
        )}
      </SheetScrollView>
    </>
  );
}

const styles = StyleSheet.create({
  sheet: { paddingTop: 0 },
  content: {
    flexGrow: 1,
    paddingTop: BOTTOM_SHEET_HEADER_CONTENT_TOP,
    paddingHorizontal: 16,
    paddingBottom: 16,
  },
  waiting: { alignItems: 'center', justifyContent: 'center', paddingVertical: 40 },
  waitingText: { marginTop: 16, fontSize: 14 },
  copy: { width: 44, height: 44 },
  dimmed: { opacity: 0.4 },
});
