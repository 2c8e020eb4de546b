/*
 * Shows a summary as a list of points, or as one paragraph when it has none. The content is read
 * into items and plain text, their total length drives a reveal counter, and the counter decides
 * how much of the text is rendered.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { isReadFromRight, readSummaryText, revealItems } from './summaryItems';
import { useRevealedLength } from './useRevealedLength';

interface AnimatedSummaryListProps {
  htmlContent: string;
  isStreaming?: boolean;
}

/**
 * Created once, so that renders during the reveal don't build a new animation each time.
 */
const APPEARING = FadeIn.duration(220);

/** The points of a summary. While the summary arrives, its text appears character by character. */
export function AnimatedSummaryList({ htmlContent, isStreaming = false }: AnimatedSummaryListProps) {
  const { colors } = useTheme();
  // The reveal renders often, but the content is read again only when it has changed.
  const { items, plainText } = useMemo(() => readSummaryText(htmlContent), [htmlContent]);
  // The sum starts with the plain text: 40 characters without items give 40, and items of 3 and 2
  // characters add 5.
  const total = items.reduce((length, { text }) => length + text.length, plainText.length);
  const revealed = useRevealedLength(total, isStreaming);

  // The first item decides the direction for the whole list, so that points in mixed languages
  // stay aligned.
  const isFromRight = isReadFromRight(items[0]?.text ?? plainText);
  const align = isFromRight ? 'right' : 'left';

  // This return must stay below the hooks, because `items` can fill up during a stream and the
  // hooks must run in the same order.
  if (items.length === 0) {
    if (!plainText || revealed === 0) return null;
    return (
      <View style={styles.list}>
        <Typography align={align} style={styles.text}>
          {plainText.slice(0, revealed)}
        </Typography>
      </View>
    );
  }
  // An item fades in when it mounts. Its `id` must stay the same while its text grows, or it would
  // fade in again.
  return (
    <View role="list" style={styles.list}>
      {revealItems(items, revealed).map(({ id, shown }) => (
        <Animated.View
          key={id}
          role="listitem"
          entering={APPEARING}
          style={[styles.item, isFromRight && styles.fromRight]}
        >
          <View style={[styles.dot, { backgroundColor: colors.textPrimary }]} />
          <Typography align={align} style={[styles.text, styles.point]}>
            {shown}
          </Typography>
        </Animated.View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { paddingVertical: 8 },
  item: { flexDirection: 'row', alignItems: 'flex-start', gap: 12, marginBottom: 12, paddingRight: 16 },
  fromRight: { flexDirection: 'row-reverse', paddingLeft: 16, paddingRight: 0 },
  dot: { width: 6, height: 6, borderRadius: 3, marginTop: 9 },
  text: { fontSize: 16, lineHeight: 24 },
  // A long link breaks into lines instead of running off the screen.
  point: { flex: 1, minWidth: 0 },
});
