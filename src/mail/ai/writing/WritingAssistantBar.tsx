/*
 * Shows the assistant's bar as a small square that widens, after which its controls fade in. The
 * controls are `PromptRow` or `TextActions`, chosen by `isRefining`, which follows from the two
 * flags that the parent passes. The parent owns the request and the text, while the bar remembers
 * only the last prompt. Hiding it unmounts `Bar`, which drops that prompt and lets the opening run
 * again next time.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, type View } from 'react-native';
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
} from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { onLeaveMode } from '@/platform/backButton';
import { beginReadingAt } from '@/platform/keyboardFocus';
import { getNavBarClearance, KeyboardFooter } from '@/ui/controls';
import { useContentWidth, useStableCallback } from '@/ui/hooks';
import { useTheme } from '@/ui/theme';
import { AssistantIcon } from './AssistantIcon';
import { PromptRow } from './PromptRow';
import { TextActions } from './TextActions';

interface WritingAssistantBarProps {
  visible: boolean;
  onGenerate: (prompt: string) => void;
  onCancel: () => void;
  loading?: boolean;
  hasGeneratedText?: boolean;
  onRefine?: () => void;
  onConfirm?: () => void;
  isReplyMode?: boolean;
  onClearGenerated?: () => void;
}

/** Floats above the keyboard. First it asks what the assistant is to write, then it offers the actions on the text. */
export function WritingAssistantBar({ visible, ...bar }: WritingAssistantBarProps) {
  return visible ? <Bar {...bar} /> : null;
}

const MARGIN = 16;
/**
 * Equal to the height of the box, so the closed bar is a square just large enough for its icon.
 */
const CLOSED_WIDTH = 44;
/** On a narrower bar the actions are shown without their icons. */
const WIDTH_FOR_ICONS = 300;
const GROWING = { duration: 400, easing: Easing.out(Easing.cubic) };
const APPEARING = { duration: 250 };

function Bar({
  onGenerate,
  onCancel,
  loading = false,
  hasGeneratedText = false,
  onRefine,
  onConfirm,
  isReplyMode = false,
  onClearGenerated,
}: Omit<WritingAssistantBarProps, 'visible'>) {
  const { colors } = useTheme();
  const clearance = getNavBarClearance(useSafeAreaInsets().bottom);
  // A content width of 320 leaves 288, too little for the actions' icons; 360 leaves 328, which is
  // enough.
  const width = useContentWidth() - 2 * MARGIN;
  const box = useSharedValue(CLOSED_WIDTH);
  const row = useSharedValue(0);
  // The box starts after 300 ms and grows for 400, so it is done at 700, when the row begins to
  // appear. A change to one of these times has to be carried over to the others. When the width
  // changes later, the box moves to it while the row stays visible.
  useEffect(() => {
    box.value = withDelay(300, withTiming(width, GROWING));
    row.value = withDelay(700, withTiming(1, APPEARING));
  }, [box, row, width]);
  const boxStyle = useAnimatedStyle(() => ({ width: box.value }));
  const rowStyle = useAnimatedStyle(() => ({ opacity: row.value }));
  const iconStyle = useAnimatedStyle(() => ({ opacity: 1 - row.value }));

  const [lastPrompt, setLastPrompt] = useState('');
  /** The actions stay in place while another version of the text is being written. */
  const [isRefining, setRefining] = useState(false);
  // Setting state during rendering makes React render again before anything is shown, so the
  // prompt row doesn't flash up beside a finished text. The test of `isRefining` keeps this from
  // looping.
  if (hasGeneratedText && !isRefining) setRefining(true);
  // Text cleared while loading leaves the actions in place. Only when there is neither text nor
  // loading does the prompt row return.
  if (!hasGeneratedText && !loading && isRefining) setRefining(false);

  const cancel = useStableCallback(onCancel);
  // `cancel` must keep its identity, or the handler would be removed and registered again at each
  // render.
  useEffect(() => onLeaveMode(cancel), [cancel]);
  const bar = useRef<View>(null);
  // The prompt row and whatever had the focus in it are gone at this point, so reading starts
  // again at the bar.
  useEffect(() => {
    if (isRefining) beginReadingAt(bar.current);
  }, [isRefining]);

  return (
    <KeyboardFooter offset={{ opened: clearance }} style={[styles.place, { bottom: clearance + 12 }]}>
      <Animated.View
        ref={bar}
        role="group"
        aria-label="Writing assistant"
        style={[styles.box, { backgroundColor: colors.bgSurfaceHovered }, boxStyle]}
      >
        <Animated.View style={[styles.row, isRefining && styles.actions, { width }, rowStyle]}>
          {isRefining ? (
            <TextActions
              hasIcons={width >= WIDTH_FOR_ICONS}
              isLoading={loading}
              onRegenerate={onClearGenerated}
              onRefine={onRefine}
              onConfirm={onConfirm}
            />
          ) : (
            <PromptRow
              lastPrompt={lastPrompt}
              isReplyMode={isReplyMode}
              isLoading={loading}
              onGenerate={(prompt) => {
                // Lets the field begin with this prompt when the row is mounted again.
                setLastPrompt(prompt);
                onGenerate(prompt);
              }}
              onCancel={cancel}
            />
          )}
        </Animated.View>
        <Animated.View style={[styles.closedIcon, iconStyle]}>
          <AssistantIcon name="pencil-sparkle" />
        </Animated.View>
      </Animated.View>
    </KeyboardFooter>
  );
}

/**
 * The row has its final width from the start and `box` clips it, so the controls aren't squeezed
 * while the box grows. `place` aligns to the right, so it grows to the left. The closed icon stays
 * mounted above the row's right end when faded out, and must let touches through to the button
 * below it.
 */
const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    left: MARGIN,
    right: MARGIN,
    alignItems: 'flex-end',
    zIndex: 11,
    pointerEvents: 'box-none',
  },
  box: { height: 44, borderRadius: 6, overflow: 'hidden' },
  row: { height: '100%', flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 12 },
  actions: { paddingHorizontal: 8 },
  closedIcon: {
    position: 'absolute',
    right: 0,
    width: CLOSED_WIDTH,
    height: '100%',
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
});
