/*
 * Shows a picture with a panel over its lower part, where the user turns notifications on or
 * declines. Turning them on first brings up the phone's own request, and its result becomes the
 * answer. Both buttons end in `finish`, which lets one answer through, logs it and passes it to
 * the parent. Unmounting closes that gate as well.
 */
import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { analytics } from '@/analytics';
import { requestUserPermission } from '@/platform/notifications';
import { Button } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { NotifyPicture } from './NotifyPicture';

/** Asks whether the application may show notifications. Calls `onDone` once with the answer. */
export function NotificationsStep({ onDone }: { onDone: (enabled: boolean) => void }) {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  // The panel takes at least 55 % of the window, 440 of 800 for example, and is measured again
  // when the window changes its size.
  const { height } = useWindowDimensions();
  // While the phone asks, the first button shows its progress and "Not now" is disabled, so a
  // refusal can't overtake the result.
  const [isAsking, setAsking] = useState(false);
  // A ref and not a state: the change counts at once, also for a `turnOn` that began in an earlier
  // render and is still waiting.
  const isAnswered = useRef(false);
  // If the user signs out while the phone asks, the answer no longer counts.
  useEffect(
    () => () => {
      isAnswered.current = true;
    },
    [],
  );

  // The mark is set before `onDone`, because the parent may unmount this step in response. A
  // second call then returns without logging or answering again.
  const finish = (isEnabled: boolean) => {
    if (isAnswered.current) return;
    isAnswered.current = true;
    analytics.logNotificationSettings({ isEnabled, source: 'onboarding' });
    onDone(isEnabled);
  };
  // A failed request counts as a refusal, so the user isn't held on this screen. `isAsking` is not
  // reset, as the answer ends the step.
  const turnOn = async () => {
    setAsking(true);
    finish(await requestUserPermission().catch(() => false));
  };

  // The scroll content grows to the full height and puts the panel at the bottom. In a low window,
  // or with large text, the panel becomes taller than the view and scrolls, so the buttons stay
  // within reach.
  return (
    <View style={[styles.screen, { backgroundColor: colors.staticBlack }]}>
      <NotifyPicture />
      <ScrollView bounces={false} contentContainerStyle={styles.bottom}>
        <View style={[styles.panel, { minHeight: height * 0.55, paddingBottom: insets.bottom + 24 }]}>
          <View style={styles.texts}>
            <Typography
              accessibilityRole="header"
              font="secondary"
              weight="700"
              align="center"
              color={colors.staticWhite}
              style={styles.title}
            >
              {'Never miss\nwhat matters'}
            </Typography>
            <Typography align="center" color={colors.staticTextGrey} style={styles.description}>
              Enable notifications to receive timely updates on new messages, privacy alerts, and key activity
              from your Vorlix Mail account.
            </Typography>
          </View>
          <View style={styles.buttons}>
            <Button
              title="Turn on notifications"
              fullWidth
              loading={isAsking}
              textColor={colors.staticBlack}
              onPress={turnOn}
              style={{ backgroundColor: colors.staticNeon }}
            />
            <Button
              title="Not now"
              variant="secondary"
              fullWidth
              disabled={isAsking}
              textColor={colors.staticWhite}
              onPress={() => finish(false)}
              style={styles.plain}
            />
          </View>
        </View>
      </ScrollView>
    </View>
  );
}

/** In a wide window, keeps the lines readable and the buttons from filling the whole width. */
const COLUMN = { width: '100%', maxWidth: 480, alignSelf: 'center' } as const;

/**
 * The title's measures follow its font size: 44 × 1.1 gives the line height of 48.4, and 44 ×
 * −0.04 the letter spacing of −1.76. Change them together.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  bottom: { flexGrow: 1, justifyContent: 'flex-end' },
  panel: {
    justifyContent: 'space-between',
    gap: 24,
    paddingHorizontal: 16,
    paddingTop: 40,
    borderTopLeftRadius: 32,
    borderTopRightRadius: 32,
    backgroundColor: '#000000',
  },
  texts: { ...COLUMN, gap: 16, alignItems: 'center' },
  title: { fontSize: 44, lineHeight: 48.4, letterSpacing: -1.76 },
  description: { fontSize: 17, lineHeight: 22 },
  buttons: { ...COLUMN, gap: 12 },
  plain: { backgroundColor: 'transparent' },
});
