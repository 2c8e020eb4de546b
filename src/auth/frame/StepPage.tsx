import { type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, type Text, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { beginReadingAt, KEEPS_FIELD_FOCUSED, keepRoomBelowCaret } from '@/platform/keyboardFocus';
import { KeyboardScrollView } from '@/platform/keyboardRoom';
import { getNavBarClearance, KeyboardFooter } from '@/ui/controls';
import { useIsSideways } from '@/ui/hooks';
import { KEYBOARD_BOTTOM_OFFSET, KEYBOARD_DISMISS_MODE } from '@/ui/inputs/keyboard';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { useFoldingIntro } from './useFoldingIntro';
import { useNewButtons } from './useNewButtons';

/** The rest of a field of one line, and what is wrong with it. */
const ROOM_BELOW_CARET = 20;

export interface StepPageProps {
  title: string;
  /** A text with parts of its own comes as a `StepText`. */
  subtitle?: ReactNode;
  /** Folds title and subtitle away, to leave their room to what is being typed. */
  isCompact?: boolean;
  children?: ReactNode;
  /** The buttons, the main one first. They stay above the keyboard; on a phone held sideways they follow the text. */
  footer?: ReactNode;
  /** What belongs to the focused field and stands below its caret, and has to be seen with it. */
  roomBelowCaret?: number;
}

/** One step of a wizard. To browsers and password managers it is a form of its own. */
export function StepPage({
  title,
  subtitle,
  isCompact = false,
  children,
  footer,
  roomBelowCaret = ROOM_BELOW_CARET,
}: StepPageProps) {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const heading = useRef<Text>(null);
  const intro = useFoldingIntro(isCompact);
  const [footerHeight, setFooterHeight] = useState(0);
  useEffect(() => beginReadingAt(heading.current), []);
  const newButtons = useNewButtons();
  const room = KEYBOARD_BOTTOM_OFFSET + roomBelowCaret;
  const isSideways = useIsSideways();
  const hasFixedFooter = footer !== undefined && !isSideways;
  return (
    <View role="form" style={styles.page}>
      <KeyboardScrollView
        alwaysBounceVertical={false}
        // The footer comes up with the keyboard, and must not cover what is being typed.
        bottomOffset={(hasFixedFooter ? footerHeight : 0) + room}
        contentContainerStyle={[styles.column, styles.content]}
        keyboardDismissMode={KEYBOARD_DISMISS_MODE}
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        style={[styles.scroll, keepRoomBelowCaret(room)]}
      >
        <Animated.View style={[styles.intro, intro.style]}>
          <View onLayout={intro.onLayout} style={styles.heading}>
            <Typography
              ref={heading}
              accessibilityRole="header"
              variant="h2"
              font="secondary"
              weight="700"
              style={styles.title}
            >
              {title}
            </Typography>
            {typeof subtitle === 'string' ? <StepText>{subtitle}</StepText> : subtitle}
          </View>
        </Animated.View>
        {children}
        {isSideways && footer !== undefined && (
          <View {...KEEPS_FIELD_FOCUSED} style={[styles.footerInText, newButtons]}>
            {footer}
          </View>
        )}
      </KeyboardScrollView>
      {hasFixedFooter && (
        <KeyboardFooter
          {...KEEPS_FIELD_FOCUSED}
          // The room kept for the system's bar lies under the keyboard.
          offset={{ opened: getNavBarClearance(insets.bottom) }}
          onLayout={({ nativeEvent }) => setFooterHeight(nativeEvent.layout.height)}
          style={[styles.column, styles.footer, { backgroundColor: colors.bgApp }, newButtons]}
        >
          {footer}
        </KeyboardFooter>
      )}
    </View>
  );
}

export function StepText({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  return (
    <Typography variant="description" color={colors.textSecondary}>
      {children}
    </Typography>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  scroll: { flex: 1 },
  column: { width: '100%', maxWidth: 480, alignSelf: 'center', paddingHorizontal: 16 },
  content: { paddingTop: 24, paddingBottom: 16 },
  intro: { overflow: 'hidden' },
  heading: { gap: 6, paddingBottom: 24 },
  title: { lineHeight: 32 },
  footer: { gap: 8, paddingTop: 8, paddingBottom: 16 },
  footerInText: { gap: 8, paddingTop: 24 },
});
