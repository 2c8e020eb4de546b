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

/** Keeps the lower part of a one-line field and its error above the keyboard. */
const ROOM_BELOW_CARET = 20;

export interface StepPageProps {
  title: string;
  /** Use `StepText` for a text with formatted parts. */
  subtitle?: ReactNode;
  /** Hides title and subtitle, to make room for the text being typed. */
  isCompact?: boolean;
  children?: ReactNode;
  /**
   * The buttons, the main one first. They stay above the keyboard; on a phone held sideways they scroll with the page.
   */
  footer?: ReactNode;
  /** The height below the caret that has to stay visible, for the rest of the field and its error. */
  roomBelowCaret?: number;
}

/** One step of a wizard. Browsers and password managers see it as a separate form. */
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
        // The footer moves up with the keyboard and must not cover the text being typed.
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
          // The space for the system's navigation bar is under the keyboard.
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
