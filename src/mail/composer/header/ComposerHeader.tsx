/*
 * Draws the panel at the top of the composer: the close button and the tools, then the subject as
 * a title beside the send button. It keeps no state; what to show and what to call arrive as
 * props, and those that the header does not name itself go on to HeaderTools. The header and its
 * parts are memoized, so typing a subject redraws the title but not the buttons, as long as the
 * callbacks passed in keep their identity.
 */
import { type ComponentProps, memo } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { Touchable } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { HeaderTools, type HeaderToolsProps } from './HeaderTools';

interface ComposerHeaderProps extends HeaderToolsProps {
  subject: string;
  /**
   * Added to the panel's own space: 40 becomes 56 upright and 48 sideways.
   */
  paddingTop: number;
  /** On a phone held sideways, title and buttons stand in one row. */
  isSideways: boolean;
  /** The line between the header and the letter. */
  dividerStyle: ComponentProps<typeof Animated.View>['style'];
  /** The letter has at least one recipient. */
  isFormValid: boolean;
  /**
   * Swaps the arrow for a spinner and disables the send button, so a second press cannot send the
   * letter twice.
   */
  isSending: boolean;
  onCancel: () => void;
  onSend: () => void;
  /** Called when the user presses the title. */
  onPress: () => void;
}

export const ComposerHeader = memo(function ComposerHeader({
  subject,
  paddingTop,
  isSideways,
  dividerStyle,
  isFormValid,
  isSending,
  onCancel,
  onSend,
  onPress,
  ...tools
}: ComposerHeaderProps) {
  // The panel's border has a width but no colour of its own; that comes from dividerStyle, which
  // stands last in the list. Later styles win, so oneRow replaces the panel's gap of 12 by 24.
  const { colors } = useTheme();
  return (
    <Animated.View
      style={[
        styles.panel,
        isSideways && styles.oneRow,
        { paddingTop: (isSideways ? 8 : 16) + paddingTop, backgroundColor: colors.bgSurface },
        dividerStyle,
      ]}
    >
      <View style={styles.tools}>
        <CloseButton onPress={onCancel} />
        <HeaderTools {...tools} />
      </View>
      <View style={[styles.heading, isSideways && styles.besideTools]}>
        <Typography
          accessibilityRole="header"
          font="secondary"
          weight="700"
          numberOfLines={1}
          onPress={onPress}
          style={[styles.title, isSideways && styles.titleBesideTools]}
        >
          {subject.trim() === '' ? 'New message' : subject}
        </Typography>
        <SendButton isFormValid={isFormValid} isSending={isSending} onSend={onSend} />
      </View>
    </Animated.View>
  );
});

/**
 * The automatic right margin of this button pushes the tools to the far end of their row.
 */
const CloseButton = memo(function CloseButton({ onPress }: { onPress: () => void }) {
  const { colors, isDark } = useTheme();
  return (
    <Touchable accessibilityLabel="Close" hitSlop={9} onPress={onPress} style={styles.close}>
      <Glyph name="cross" size={26} color={isDark ? colors.staticWhite : colors.iconSecondary} />
    </Touchable>
  );
});

type SendButtonProps = Pick<ComposerHeaderProps, 'isFormValid' | 'isSending' | 'onSend'>;

const SendButton = memo(function SendButton({ isFormValid, isSending, onSend }: SendButtonProps) {
  const { colors } = useTheme();
  const canSend = isFormValid && !isSending;
  // The colours follow isFormValid and not canSend, so the button stays filled while the letter is
  // being sent. Without a recipient it is only an outline, with the arrow in the outline's colour.
  const ink = isFormValid ? colors.buttonSendText : colors.buttonSend;
  return (
    <Touchable
      accessibilityLabel="Send"
      aria-busy={isSending}
      disabled={!canSend}
      hitSlop={6}
      onPress={() => onSend()}
      style={[
        styles.send,
        {
          borderColor: colors.buttonSend,
          backgroundColor: isFormValid ? colors.buttonSend : 'transparent',
        },
      ]}
    >
      {isSending ? (
        <ActivityIndicator size="small" color={ink} style={styles.spinner} />
      ) : (
        <Glyph name="arrow-up" size={24} color={ink} />
      )}
    </Touchable>
  );
});

/**
 * The spinner has the 24 points of the arrow it replaces, so the send button keeps its size when
 * sending starts.
 */
const styles = StyleSheet.create({
  panel: {
    padding: 16,
    gap: 12,
    borderWidth: 1,
    borderTopWidth: 0,
    borderBottomLeftRadius: 16,
    borderBottomRightRadius: 16,
  },
  oneRow: { flexDirection: 'row', alignItems: 'center', gap: 24, paddingBottom: 8 },
  tools: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  close: { marginRight: 'auto' },
  heading: { flexDirection: 'row', alignItems: 'flex-end', justifyContent: 'space-between', gap: 12 },
  besideTools: { flex: 1, alignItems: 'center' },
  title: { flexShrink: 1, maxWidth: '90%', fontSize: 34, lineHeight: 41, letterSpacing: -0.4 },
  titleBesideTools: { fontSize: 22, lineHeight: 28 },
  send: { padding: 6, borderWidth: 1.5, borderRadius: 20 },
  spinner: { width: 24, height: 24 },
});
