import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { shieldTaps, Touchable } from '../controls';
import { useContentWidth } from '../hooks';
import { Glyph } from '../icons';
import { useTheme } from '../theme';
import { Typography } from '../typography';

const MAX_WIDTH = 377;
const SIDE_MARGIN = 16;

interface ToastCardProps {
  children: ReactNode;
  /** The space beside the card, both sides together. */
  margins?: number;
  isLight?: boolean;
}

/** The card of nearly every toast. */
export function ToastCard({ children, margins = 2 * SIDE_MARGIN, isLight = false }: ToastCardProps) {
  const { colors } = useTheme();
  const width = Math.min(MAX_WIDTH, Math.max(0, useContentWidth() - margins));
  return (
    <View
      style={[
        styles.card,
        isLight ? styles.lightShadow : styles.shadow,
        { width, backgroundColor: colors.bgElevated },
      ]}
    >
      {children}
    </View>
  );
}

export function ToastMessage({ children }: { children: string }) {
  return <Typography style={styles.message}>{children}</Typography>;
}

/** The buttons beside the message. Without enough space they all move below it. */
export function ToastButtons({ children }: { children: ReactNode }) {
  return <View style={styles.buttons}>{children}</View>;
}

/** The toast disappears, and a second tap must not press what lies below it. */
const pressOnce = (onPress: () => void) => () => {
  shieldTaps();
  onPress();
};

export function ToastCloseButton({ onPress, color }: { onPress: () => void; color?: string }) {
  const { colors } = useTheme();
  return (
    <Touchable accessibilityLabel="Close" onPress={pressOnce(onPress)} style={styles.close}>
      <Glyph name="cross" size={20} color={color ?? colors.iconSecondary} />
    </Touchable>
  );
}

export function ToastActionButton({ label, onPress }: { label: string; onPress: () => void }) {
  return (
    <Touchable accessibilityLabel={label} onPress={pressOnce(onPress)} style={styles.action}>
      <Typography weight="500" style={styles.actionLabel}>
        {label}
      </Typography>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  card: {
    minHeight: 44,
    borderRadius: 10,
    flexDirection: 'row',
    // If the message would have no space beside the buttons, they move below it.
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    alignItems: 'center',
    alignSelf: 'center',
    columnGap: 10,
    paddingHorizontal: 12,
  },
  shadow: {
    boxShadow: '0 0 1px rgba(0, 0, 0, 0.20), 0 2px 6px rgba(0, 0, 0, 0.08), 0 10px 28px rgba(0, 0, 0, 0.14)',
  },
  lightShadow: {
    boxShadow: '0 0 1px rgba(0, 0, 0, 0.16), 0 1px 3px rgba(0, 0, 0, 0.06), 0 4px 12px rgba(0, 0, 0, 0.08)',
  },
  message: { flexGrow: 1, flexShrink: 1, flexBasis: 72, fontSize: 16, lineHeight: 20, paddingVertical: 12 },
  buttons: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  // Large enough for a thumb. The negative margin keeps the space for the message.
  close: {
    width: 44,
    height: 44,
    marginHorizontal: -12,
    alignItems: 'center',
    justifyContent: 'center',
  },
  action: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 6, marginHorizontal: -2 },
  actionLabel: { fontSize: 15, lineHeight: 20 },
});
