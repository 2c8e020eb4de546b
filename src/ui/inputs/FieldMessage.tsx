import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface FieldMessageProps {
  /** By which the field is tied to it, to be read out with it. */
  id: string;
  error?: string;
  /** Stands where an error would when there is none. */
  info?: string;
  style: StyleProp<ViewStyle>;
}

/** The line under a field. It keeps its place while empty, so that an error moves nothing. */
export function FieldMessage({ id, error, info, style }: FieldMessageProps) {
  const { colors } = useTheme();
  const message = error || info;
  return (
    <View id={id} aria-live="polite" style={[styles.line, style]}>
      {message ? (
        <Typography
          variant="caption"
          font="secondary"
          weight="400"
          color={error ? colors.statusErrorMessage : colors.textSecondary}
          style={styles.text}
        >
          {message}
        </Typography>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { marginTop: 2 },
  text: { fontFamily: 'Inter', fontSize: 12, letterSpacing: -0.24, lineHeight: 14 },
});
