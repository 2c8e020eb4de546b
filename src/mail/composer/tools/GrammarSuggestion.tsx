/*
 * Shows a small card with the correction for one mistake, and buttons to accept it, dismiss it,
 * step to another mistake or end the check. The card is placed from the word's position and from
 * two measured heights, its own and that of the frame around it, so it settles only after layout
 * has reported both. It changes no text itself: each press goes to a callback of the parent.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { onLeaveMode } from '@/platform/backButton';
import { moveFocus } from '@/platform/keyboardFocus';
import { Touchable } from '@/ui/controls';
import { useContentWidth, useStableCallback } from '@/ui/hooks';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import type { ChosenOccurrence } from './useGrammarChecker';

interface GrammarSuggestionProps {
  /**
   * `x` is the point on which the card is centred, and `y` is treated as the lower edge of the
   * word's line, both within the frame. If `correct` is empty, the card shows the incorrect word
   * instead.
   */
  chosen: ChosenOccurrence;
  /** False while the user types: the suggestion must not take the focus from the text then. */
  takesFocus: boolean;
  onAccept: () => void;
  onDismiss: () => void;
  /** Undefined at the first mistake. */
  onPrevious?: () => void;
  /** Undefined at the last mistake. */
  onNext?: () => void;
  /**
   * Called by the cross and also through onLeaveMode.
   */
  onClose: () => void;
}

const WIDTH = 280;
const MARGIN = 16;
const GAP = 8;
/**
 * The space left free for the word's own line when the card stands above it.
 */
const LINE_HEIGHT = 24;

/** The suggestion for one mistake. It stands below the word, or above it if there is no room below. */
export function GrammarSuggestion({ chosen, takesFocus, ...actions }: GrammarSuggestionProps) {
  const { colors } = useTheme();
  const contentWidth = useContentWidth();
  // Both heights are 0 until the first layout. With `y` = 100 the card is first drawn at 100 - 24
  // - 8 = 68, then moves to 108 once there proves to be room below.
  const [room, setRoom] = useState(0);
  const [height, setHeight] = useState(0);
  const accept = useRef<View>(null);
  // Keeps the value from the first render. If `takesFocus` turns true while the card is already
  // shown, the focus doesn't jump to it.
  const [isWanted] = useState(takesFocus);
  useEffect(() => {
    if (isWanted) moveFocus(accept.current);
  }, [isWanted]);

  // A stable function keeps the effect below from registering again whenever the parent passes a
  // new `onClose`. What onLeaveMode returns serves as the effect's cleanup.
  const close = useStableCallback(actions.onClose);
  useEffect(() => onLeaveMode(close), [close]);

  // Centres the card on the word but keeps it inside the margins. At a content width of 400, `x` =
  // 50 gives 16 instead of -90, and `x` = 390 gives 104 instead of 250. If the content is too
  // narrow for both margins, the left one wins.
  const left = Math.max(MARGIN, Math.min(chosen.x - WIDTH / 2, contentWidth - WIDTH - MARGIN));
  const below = chosen.y + GAP;
  // With a room of 600 and a card height of 120, `y` = 560 would end at 688, so the card goes up
  // to 560 - 24 - 8 - 120 = 408. It never starts higher than GAP, even if it then covers the word.
  const top = below + height > room ? Math.max(GAP, chosen.y - LINE_HEIGHT - GAP - height) : below;
  return (
    <View onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.height)} style={styles.frame}>
      <View
        role="dialog"
        aria-label="Spelling suggestion"
        onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
        style={[
          styles.card,
          {
            left,
            top,
            backgroundColor: colors.bgSurface,
            borderColor: colors.borderDividerInSettings,
            shadowColor: colors.staticBlack,
          },
        ]}
      >
        <View style={styles.row}>
          <Typography weight="600" color={colors.iconSecondary} style={styles.title}>
            SPELLING SUGGESTION
          </Typography>
          <Touchable accessibilityLabel="End grammar check" hitSlop={8} onPress={close}>
            <Glyph name="cross" size={16} color={colors.iconSecondary} />
          </Touchable>
        </View>
        <Typography accessibilityLiveRegion="polite" style={styles.suggestion}>
          {chosen.correct || chosen.incorrect}
        </Typography>
        <View style={styles.row}>
          <View style={styles.choices}>
            <Touchable
              ref={accept}
              onPress={actions.onAccept}
              style={[styles.button, { backgroundColor: colors.buttonSend }]}
            >
              <Typography weight="500" color={colors.buttonSendText} style={styles.label}>
                Accept
              </Typography>
            </Touchable>
            <Touchable onPress={actions.onDismiss} style={styles.button}>
              <Typography style={styles.label}>Dismiss</Typography>
            </Touchable>
          </View>
          <View style={styles.group}>
            <StepButton label="Previous suggestion" icon="chevron-left" onPress={actions.onPrevious} />
            <StepButton label="Next suggestion" icon="chevron-right" onPress={actions.onNext} />
          </View>
        </View>
      </View>
    </View>
  );
}

interface StepButtonProps {
  label: string;
  icon: 'chevron-left' | 'chevron-right';
  onPress?: () => void;
}

/**
 * Without `onPress` the button is disabled and faded but keeps its place, so its neighbour doesn't
 * shift at the first or last mistake.
 */
function StepButton({ label, icon, onPress }: StepButtonProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityLabel={label}
      disabled={!onPress}
      hitSlop={{ top: 8, bottom: 8 }}
      onPress={onPress}
      style={[styles.step, !onPress && styles.off]}
    >
      <Glyph name={icon} size={20} color={colors.textPrimary} />
    </Touchable>
  );
}

/**
 * The frame fills its parent, and its height is the room that the card is measured against. With
 * `box-none` it takes no touches itself, so those beside the card reach what lies beneath. The
 * card's width must remain WIDTH, because `left` is calculated from it.
 */
const styles = StyleSheet.create({
  frame: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  card: {
    position: 'absolute',
    width: WIDTH,
    gap: 8,
    padding: 12,
    borderWidth: 1,
    borderRadius: 12,
    shadowOpacity: 0.15,
    shadowRadius: 12,
    shadowOffset: { width: 0, height: 4 },
    elevation: 8,
  },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  choices: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  group: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  title: { fontSize: 10, lineHeight: 16, letterSpacing: 0.5 },
  suggestion: { fontSize: 16, lineHeight: 22 },
  button: { minHeight: 32, justifyContent: 'center', paddingHorizontal: 12, borderRadius: 6 },
  label: { fontSize: 14, lineHeight: 20 },
  step: { width: 28, height: 28, alignItems: 'center', justifyContent: 'center' },
  off: { opacity: 0.3 },
});
