/*
 * Draws a text label on a glass button of fixed size, so a change from "Edit" to "Save" does not
 * shift the header.
 */
import { StyleSheet } from 'react-native';
import { GlassControl } from '@/ui/glass';
import { Typography } from '@/ui/typography';

/**
 * Exported so that a page can reserve the same width in its header.
 */
export const HEADER_ACTION_WIDTH = 68;

interface HeaderActionButtonProps {
  label: string;
  onPress: () => void;
}

export function HeaderActionButton({ label, onPress }: HeaderActionButtonProps) {
  return (
    <GlassControl accessibilityLabel={label} onPress={onPress} padding={0} style={styles.button}>
      <Typography weight="500">{label}</Typography>
    </GlassControl>
  );
}

const styles = StyleSheet.create({ button: { width: HEADER_ACTION_WIDTH, height: 44 } });
