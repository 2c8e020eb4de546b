/*
 * Draws one alert as a card over a dimmed backdrop and reports the user's answer. It never closes
 * itself: a press or a close request only calls the parent, which sets `isVisible` to false.
 * `usePresence` then plays the exit and calls `onDidDismiss`, so the parent has to keep the dialog
 * mounted until then. The first focus goes to the button that `getMainButton` picks.
 */
import { type Ref, useEffect, useId, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { moveFocus } from '@/platform/keyboardFocus';
import { Touchable } from '../controls';
import { Layer, useDialog, usePresence } from '../layers';
import { useTheme } from '../theme';
import { Typography } from '../typography';
import type { AlertButton, AlertRequest } from './alertQueue';

/** Two labels up to this length stand side by side. */
const SHORT_LABEL = 13;

interface AlertDialogProps {
  alert: AlertRequest;
  /**
   * Turning this to false starts the exit.
   */
  isVisible: boolean;
  isCovered: boolean;
  onPressButton: (button: AlertButton) => void;
  /**
   * A request only. The parent may ignore it, and the dialog then stays as it is.
   */
  onRequestClose: () => void;
  /** Called once each time the dialog has disappeared. */
  onDidDismiss: () => void;
}

export function AlertDialog({
  alert: { title, message, buttons },
  isVisible,
  isCovered,
  onPressButton,
  onRequestClose,
  onDidDismiss,
}: AlertDialogProps) {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  // True from mounting until `usePresence` calls `onCome`. It is never set back, so each alert
  // needs a dialog of its own.
  const [isComing, setComing] = useState(true);
  // A dialog that is leaving or covered is no longer the active one, though it is still drawn.
  const dialog = useDialog({ isActive: isVisible && !isCovered, isComing, onRequestClose });
  const id = useId();
  const mainButton = useRef<View>(null);
  // Runs after the dialog has taken the focus, so that the Enter key presses this button.
  useEffect(() => moveFocus(mainButton.current), []);
  // One of the objects in `buttons` itself, so the comparison by identity in the list below finds
  // exactly one button for the ref.
  const main = getMainButton(buttons);

  const presence = usePresence(isVisible, onDidDismiss, { onCome: () => setComing(false) });
  const layerStyle = useAnimatedStyle(() => ({ opacity: presence.value }));
  // The card grows a little as it fades in: a presence of 0 gives 94% of its size, 0.5 gives 97%
  // and 1 the full size.
  const cardStyle = useAnimatedStyle(() => ({ transform: [{ scale: 0.94 + 0.06 * presence.value }] }));

  // "Cancel" and "Delete" have 6 characters each and share a row. "Delete forever" has 14, so it
  // puts both buttons in a column. One button, or three and more, always form a column. A missing
  // text counts as short.
  const isRow = buttons.length === 2 && buttons.every(({ text = '' }) => text.length <= SHORT_LABEL);
  return (
    <Layer
      dialog={dialog}
      isCovered={isCovered}
      role="alertdialog"
      aria-labelledby={`${id}title`}
      aria-describedby={message ? `${id}message` : undefined}
      style={StyleSheet.absoluteFill}
    >
      <Animated.View
        style={[
          styles.backdrop,
          { paddingTop: insets.top + 24, paddingBottom: insets.bottom + 24 },
          { backgroundColor: colors.overlayBackdrop },
          layerStyle,
        ]}
      >
        <Animated.View style={[styles.card, { backgroundColor: colors.bgElevated }, cardStyle]}>
          <ScrollView
            alwaysBounceVertical={false}
            style={styles.texts}
            contentContainerStyle={styles.textsInside}
          >
            <Typography
              nativeID={`${id}title`}
              accessibilityRole="header"
              font="secondary"
              weight="600"
              align="center"
              style={styles.title}
            >
              {title}
            </Typography>
            {!!message && (
              <Typography nativeID={`${id}message`} align="center" style={styles.message}>
                {message}
              </Typography>
            )}
          </ScrollView>
          <View style={isRow ? styles.buttonRow : styles.buttonColumn}>
            {buttons.map((button, index) => (
              <DialogButton
                // biome-ignore lint/suspicious/noArrayIndexKey: the buttons of one alert never change
                key={index}
                ref={button === main ? mainButton : undefined}
                button={button}
                isWide={!isRow}
                onPress={() => onPressButton(button)}
              />
            ))}
          </View>
        </Animated.View>
      </Animated.View>
    </Layer>
  );
}

/**
 * The button that has the focus at first. A destructive one is the last choice, because the user may press Enter once
 * too often.
 */
function getMainButton(buttons: readonly AlertButton[]): AlertButton | undefined {
  // The rank of a style: destructive 0, cancel 1, default 2. A button without a style ranks as
  // default.
  const wish = ({ style = 'default' }: AlertButton) => ['destructive', 'cancel', 'default'].indexOf(style);
  // Among equals the later button wins because of `>=`. Cancel (1) and a destructive Delete (0)
  // give Cancel; Cancel (1) and a default OK (2) give OK. There is no start value, so an empty
  // list would throw; the queue replaces an empty list with a single OK button.
  return buttons.reduce((best, button) => (wish(button) >= wish(best) ? button : best));
}

interface DialogButtonProps {
  ref?: Ref<View>;
  button: AlertButton;
  /**
   * False in a row, where both buttons then take equal shares of the width.
   */
  isWide: boolean;
  onPress: () => void;
}

function DialogButton({ ref, button: { text = '', style = 'default' }, isWide, onPress }: DialogButtonProps) {
  const { colors, isDark } = useTheme();
  // A faint tint of the opposite brightness, for cancel and destructive buttons alike. Those two
  // differ by the colour and weight of their labels.
  const plain = isDark ? 'rgba(255, 255, 255, 0.08)' : 'rgba(0, 0, 0, 0.05)';
  // The accent colour is the button's background. As text it would be too pale to read.
  const backgroundColor = style === 'default' ? colors.staticVioletTransparent2 : plain;
  return (
    <Touchable
      ref={ref}
      accessibilityLabel={text}
      onPress={onPress}
      style={[styles.button, !isWide && styles.shared, { backgroundColor }]}
    >
      <Typography
        variant="button"
        weight={style === 'cancel' ? '500' : '600'}
        align="center"
        color={style === 'destructive' ? colors.statusErrorMessage : colors.textPrimary}
      >
        {text}
      </Typography>
    </Touchable>
  );
}

/**
 * The card can shrink to the height that the backdrop's padding leaves. A long message then
 * scrolls inside `texts`, while the buttons below stay in view. `flexGrow: 0` keeps a short text
 * from stretching the card.
 */
const styles = StyleSheet.create({
  backdrop: { flex: 1, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 28 },
  card: {
    width: '100%',
    maxWidth: 340,
    flexShrink: 1,
    borderRadius: 24,
    padding: 16,
    boxShadow: '0 12px 40px rgba(0, 0, 0, 0.24)',
  },
  texts: { flexGrow: 0, marginBottom: 12 },
  textsInside: { paddingHorizontal: 8, paddingVertical: 8, gap: 8 },
  title: { fontSize: 19, lineHeight: 24 },
  message: { fontSize: 15, lineHeight: 21 },
  buttonRow: { flexDirection: 'row', gap: 8 },
  buttonColumn: { gap: 8 },
  button: {
    minHeight: 48,
    borderRadius: 14,
    justifyContent: 'center',
    paddingHorizontal: 12,
    paddingVertical: 10,
  },
  shared: { flex: 1 },
});
