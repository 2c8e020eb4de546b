/*
 * Lays out the actions for a written text: two plain ones at the left and a filled one that a
 * flexible gap pushes to the right. Nothing is kept here; the callbacks and the loading flag come
 * from the bar around it. While loading, Regenerate and Refine are disabled and faded.
 */
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls';
import type { GlyphName } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { AssistantIcon } from './AssistantIcon';

interface TextActionsProps {
  /** The bar is wide enough for the actions' icons. */
  hasIcons: boolean;
  /**
   * Keeps Regenerate and Refine from starting another request while one is running.
   */
  isLoading: boolean;
  /**
   * Without its callback a button is still drawn, but a press on it has no effect.
   */
  onRegenerate?: () => void;
  onRefine?: () => void;
  onConfirm?: () => void;
}

/** Buttons for a text that the assistant has written: write it anew, refine it, or take it over. */
export function TextActions({ hasIcons, isLoading, onRegenerate, onRefine, onConfirm }: TextActionsProps) {
  const { colors } = useTheme();
  return (
    <>
      <TextAction
        icon={hasIcons ? 'refresh' : undefined}
        label="Regenerate"
        isOff={isLoading}
        onPress={onRegenerate}
      />
      <TextAction
        icon={hasIcons ? 'rewrite' : undefined}
        label="Refine"
        isOff={isLoading}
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
  );
}

interface TextActionProps {
  icon?: GlyphName;
  label: string;
  isOff: boolean;
  onPress?: () => void;
}

/**
 * The label is held to one line and may shrink, so on a narrow bar it is cut off instead of
 * wrapping out of the row.
 */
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

/**
 * React Native doesn't shrink items by default, so both the action and its label have to allow it.
 * `gap` has no width of its own and gives way first.
 */
const styles = StyleSheet.create({
  text: { fontSize: 13, lineHeight: 18 },
  // Shrinks before the button that takes the text over.
  action: { flexDirection: 'row', alignItems: 'center', gap: 6, flexShrink: 1, minWidth: 0 },
  label: { flexShrink: 1 },
  off: { opacity: 0.5 },
  gap: { flex: 1 },
  confirm: { flexShrink: 0, height: 32, justifyContent: 'center', paddingHorizontal: 14, borderRadius: 6 },
});
