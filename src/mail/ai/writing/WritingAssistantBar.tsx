import { useEffect, useRef, useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
} from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { onLeaveMode } from '@/platform/backButton';
import { beginReadingAt, focusControl } from '@/platform/keyboardFocus';
import { getNavBarClearance, KeyboardFooter, Touchable, turning } from '@/ui/controls';
import { useContentWidth, useStableCallback } from '@/ui/hooks';
import { Glyph, type GlyphName } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { SuggestionWheel } from './SuggestionWheel';
import { REPLY_PROMPT_SUGGESTIONS, WRITING_PROMPT_SUGGESTIONS } from './suggestions';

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

/** Floats above the keyboard: first for what the assistant shall write, then for what becomes of its text. */
export function WritingAssistantBar({ visible, ...bar }: WritingAssistantBarProps) {
  return visible ? <Bar {...bar} /> : null;
}

const MARGIN = 16;
const CLOSED_WIDTH = 44;
/** Without their icons the actions fit on narrower screens. */
const WIDTH_FOR_ICONS = 300;
const LONGEST_PROMPT = 500;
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
  const width = useContentWidth() - 2 * MARGIN;
  const hasIcons = width >= WIDTH_FOR_ICONS;
  const box = useSharedValue(CLOSED_WIDTH);
  const row = useSharedValue(0);
  useEffect(() => {
    box.value = withDelay(300, withTiming(width, GROWING));
    row.value = withDelay(700, withTiming(1, APPEARING));
  }, [box, row, width]);
  const boxStyle = useAnimatedStyle(() => ({ width: box.value }));
  const rowStyle = useAnimatedStyle(() => ({ opacity: row.value }));
  const iconStyle = useAnimatedStyle(() => ({ opacity: 1 - row.value }));

  const [prompt, setPrompt] = useState('');
  const [isWheelOn, setWheelOn] = useState(true);
  const lastPrompt = useRef('');
  /** While another version of a text is on its way, its actions keep their place. */
  const [isRefining, setRefining] = useState(false);
  if (hasGeneratedText && !isRefining) setRefining(true);
  if (!hasGeneratedText && !loading && isRefining) setRefining(false);
  const cancel = useStableCallback(onCancel);
  useEffect(() => onLeaveMode(cancel), [cancel]);
  const bar = useRef<View>(null);
  const closeButton = useRef<View>(null);
  useEffect(() => focusControl(closeButton.current), []);
  useEffect(() => {
    if (isRefining) beginReadingAt(bar.current);
  }, [isRefining]);
  const write = (text: string) => {
    setPrompt(text);
    setWheelOn(false);
  };
  const request = prompt.trim();
  const submit = () => {
    if (!request || loading) return;
    lastPrompt.current = request;
    onGenerate(request);
  };
  const regenerate = () => {
    onClearGenerated?.();
    write(lastPrompt.current);
  };

  return (
    <KeyboardFooter
      offset={{ closed: 0, opened: clearance }}
      style={[styles.place, { bottom: clearance + 12 }]}
    >
      <Animated.View
        ref={bar}
        role="group"
        aria-label="Writing assistant"
        style={[styles.box, { backgroundColor: colors.bgSurfaceHovered }, boxStyle]}
      >
        <Animated.View style={[styles.row, { width }, rowStyle]}>
          {isRefining ? (
            <>
              <TextAction
                icon={hasIcons ? 'refresh' : undefined}
                label="Regenerate"
                isOff={loading}
                onPress={regenerate}
              />
              <TextAction
                icon={hasIcons ? 'rewrite' : undefined}
                label="Refine"
                isOff={loading}
                onPress={onRefine}
              />
              <View style={styles.gap} />
              <Touchable
                hitSlop={4}
                onPress={onConfirm}
                style={[styles.confirm, { backgroundColor: colors.buttonPrimary }]}
              >
                <Typography color={colors.buttonPrimaryText} style={styles.text}>
                  Confirm
                </Typography>
              </Touchable>
            </>
          ) : (
            <>
              <Touchable
                ref={closeButton}
                accessibilityLabel="Close writing assistant"
                hitSlop={10}
                onPress={cancel}
              >
                <Glyph name="cross" size={20} color={colors.staticBlackToWhite} />
              </Touchable>
              {isWheelOn ? (
                <SuggestionWheel
                  suggestions={isReplyMode ? REPLY_PROMPT_SUGGESTIONS : WRITING_PROMPT_SUGGESTIONS}
                  onChoose={write}
                />
              ) : (
                <TextInput
                  autoFocus
                  accessibilityLabel="What shall be written?"
                  allowFontScaling={false}
                  enterKeyHint="send"
                  maxLength={LONGEST_PROMPT}
                  onChangeText={setPrompt}
                  onSubmitEditing={submit}
                  returnKeyType="send"
                  submitBehavior="submit"
                  style={[styles.input, { color: colors.textPrimary }]}
                  value={prompt}
                />
              )}
              <Touchable
                accessibilityLabel={loading ? 'Writing' : 'Generate'}
                aria-disabled={!request || loading}
                hitSlop={10}
                onPress={submit}
              >
                <GenerateIcon isLoading={loading} isReady={request !== ''} />
              </Touchable>
            </>
          )}
        </Animated.View>
        <Animated.View style={[styles.closedIcon, iconStyle]}>
          <AssistantIcon name="pencil-sparkle" />
        </Animated.View>
      </Animated.View>
    </KeyboardFooter>
  );
}

function AssistantIcon({ name }: { name: GlyphName }) {
  const { colors, isDark } = useTheme();
  return <Glyph name={name} size={20} color={isDark ? colors.staticWhite : colors.iconPrimary} />;
}

function GenerateIcon({ isLoading, isReady }: { isLoading: boolean; isReady: boolean }) {
  const { colors } = useTheme();
  if (isLoading) {
    return (
      <Animated.View style={TURNING}>
        <AssistantIcon name="loading-rays" />
      </Animated.View>
    );
  }
  return isReady ? (
    <Glyph name="arrow-up" size={20} color={colors.buttonPrimary} />
  ) : (
    <AssistantIcon name="pencil-sparkle" />
  );
}

interface TextActionProps {
  icon?: GlyphName;
  label: string;
  isOff: boolean;
  onPress?: () => void;
}

function TextAction({ icon, label, isOff, onPress }: TextActionProps) {
  return (
    <Touchable hitSlop={8} disabled={isOff} onPress={onPress} style={[styles.action, isOff && styles.off]}>
      {icon && <AssistantIcon name={icon} />}
      <Typography numberOfLines={1} style={[styles.text, styles.label]}>
        {label}
      </Typography>
    </Touchable>
  );
}

const TURNING = turning(900);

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
  closedIcon: {
    position: 'absolute',
    right: 0,
    width: CLOSED_WIDTH,
    height: '100%',
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  input: { flex: 1, minWidth: 0, height: '100%', padding: 0, fontFamily: 'Inter_18pt-Regular', fontSize: 13 },
  text: { fontSize: 13, lineHeight: 18 },
  // Gives way to the button that takes the text over.
  action: { flexDirection: 'row', alignItems: 'center', gap: 6, flexShrink: 1, minWidth: 0 },
  label: { flexShrink: 1 },
  off: { opacity: 0.5 },
  gap: { flex: 1 },
  confirm: { flexShrink: 0, height: 32, justifyContent: 'center', paddingHorizontal: 14, borderRadius: 6 },
});
