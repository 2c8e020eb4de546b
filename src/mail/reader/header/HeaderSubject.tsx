/*
 * Measures a subject first and makes it foldable only if it turns out to be long. The whole text
 * is laid out in a clipped box; if its height counts as long, `LongSubject` takes over and
 * animates between the folded and the unfolded height. Both report layouts to the same `measure`,
 * so the known height can still grow after unfolding.
 */
import { memo, useEffect, useState } from 'react';
import { type LayoutChangeEvent, Pressable, ScrollView, StyleSheet, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import {
  FOLDED_HEIGHT,
  FOLDED_LINES,
  getUnfoldedHeight,
  isSubjectLong,
  SUBJECT_LINE_HEIGHT,
} from './subjectFold';

const MOTION = { duration: 250, easing: Easing.out(Easing.quad) };

interface SubjectProps {
  text: string;
  onLayout: (event: LayoutChangeEvent) => void;
  isCut?: boolean;
}

/** Shows three lines of the subject; a tap shows the rest. Give it a key of the subject. */
export const HeaderSubject = memo(function HeaderSubject({ text }: { text: string }) {
  /** The height of the whole subject; zero while it is short enough to be shown whole. */
  const [fullHeight, setFullHeight] = useState(0);
  const measure = ({ nativeEvent }: LayoutChangeEvent) => {
    const height = Math.round(nativeEvent.layout.height);
    // The height never shrinks: once the text is cut, its layout reports only the visible lines,
    // and taking that would lose the height to unfold to. This is also why another subject needs a
    // new instance.
    if (isSubjectLong(height)) setFullHeight((known) => Math.max(known, height));
  };
  if (fullHeight > 0) return <LongSubject text={text} fullHeight={fullHeight} onLayout={measure} />;
  return (
    <View accessibilityRole="header" style={styles.folded}>
      <Subject text={text} onLayout={measure} />
    </View>
  );
});

function Subject({ text, isCut = false, onLayout }: SubjectProps) {
  // A cut text is limited to `FOLDED_LINES` and can't be selected. Without `isCut` it is laid out
  // in full, which the first measurement depends on.
  return (
    <Typography
      font="secondary"
      weight="600"
      variant="title"
      selectable={!isCut}
      numberOfLines={isCut ? FOLDED_LINES : undefined}
      onLayout={onLayout}
      style={styles.subject}
    >
      {text}
    </Typography>
  );
}

function LongSubject({ text, fullHeight, onLayout }: SubjectProps & { fullHeight: number }) {
  const { colors, isDark } = useTheme();
  // Tells whether the whole text is rendered, whereas `isOpen` tells where the box is heading. The
  // two differ while the box is closing.
  const [isUnfolded, setUnfolded] = useState(false);
  const height = useSharedValue(FOLDED_HEIGHT);
  const box = useAnimatedStyle(() => ({ maxHeight: height.value }));

  /** Stays true until the user folds the subject again. */
  const [isOpen, setOpen] = useState(false);
  const toggle = () => {
    setOpen(!isOpen);
    // The whole text must be there before the box grows. On folding it stays until the animation
    // ends, or the lines would vanish while the box is still high.
    if (!isOpen) setUnfolded(true);
  };
  // The unfolded subject is narrower, because of the icon beside it, and may need another line.
  useEffect(() => {
    // Runs again when `fullHeight` grows, so an open box moves on to the new height.
    height.value = withTiming(
      isOpen ? getUnfoldedHeight(fullHeight) : FOLDED_HEIGHT,
      MOTION,
      (hasFinished) => {
        // A tap during folding interrupts this animation, `hasFinished` is then false and the text
        // stays whole. The callback runs on the UI thread, so the state has to be set through
        // `scheduleOnRN`.
        if (hasFinished && !isOpen) scheduleOnRN(setUnfolded, false);
      },
    );
  }, [isOpen, fullHeight, height]);

  // The text scrolls only if the unfolded box is lower than the whole subject. The chevron is
  // hidden from screen readers because pressing the text does the same.
  return (
    <View accessibilityRole="header" style={styles.row}>
      <Animated.View style={[styles.box, box]}>
        <ScrollView
          bounces={false}
          scrollEnabled={isUnfolded && getUnfoldedHeight(fullHeight) < fullHeight}
          showsVerticalScrollIndicator={false}
          contentContainerStyle={isUnfolded && styles.unfolded}
        >
          <Pressable accessibilityRole="button" aria-expanded={isOpen} onPress={toggle}>
            <Subject text={text} isCut={!isUnfolded} onLayout={onLayout} />
          </Pressable>
        </ScrollView>
      </Animated.View>
      {isUnfolded && (
        <Pressable aria-hidden tabIndex={-1} hitSlop={10} onPress={toggle} style={styles.chevron}>
          <Glyph name="chevron-up" size={20} color={isDark ? colors.staticWhite : '#BBBBBB'} />
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  subject: { fontSize: 30, lineHeight: SUBJECT_LINE_HEIGHT, letterSpacing: -1.2 },
  folded: { maxHeight: FOLDED_HEIGHT, overflow: 'hidden' },
  row: { flexDirection: 'row' },
  box: { flex: 1, overflow: 'hidden' },
  unfolded: { paddingRight: 8 },
  chevron: { paddingTop: 4 },
});
