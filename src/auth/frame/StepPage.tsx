import { type ReactNode, useEffect, useRef } from 'react';
import { StyleSheet, type Text, View } from 'react-native';
import { beginReadingAt } from '@/platform/keyboardFocus';
import { KeyboardFooter } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface StepPageProps {
  title: string;
  subtitle?: string;
  children?: ReactNode;
  /** The buttons, the main one first. They stay above the keyboard. */
  footer?: ReactNode;
}

/** One step of a wizard. To browsers and password managers it is a form of its own. */
export function StepPage({ title, subtitle, children, footer }: StepPageProps) {
  const { colors } = useTheme();
  const heading = useRef<Text>(null);
  useEffect(() => beginReadingAt(heading.current), []);
  return (
    <View role="form" style={styles.page}>
      <View style={styles.heading}>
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
        {subtitle !== undefined && (
          <Typography variant="description" color={colors.textSecondary}>
            {subtitle}
          </Typography>
        )}
      </View>
      <View style={styles.body}>{children}</View>
      {footer !== undefined && <KeyboardFooter style={styles.footer}>{footer}</KeyboardFooter>}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  heading: { gap: 6, marginBottom: 24 },
  title: { lineHeight: 32 },
  body: { flex: 1 },
  footer: { gap: 8, paddingTop: 16 },
});
