import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTheme } from '../theme';
import { Typography } from '../typography';

interface FieldMessageProps {
  /** The field refers to this id, so that screen readers read the message with the field. */
  id: string;
  error?: string;
  /** Shown while there is no error. */
  info?: string;
  style: StyleProp<ViewStyle>;
}

/** The line below a field. It keeps its height while it is empty, so that an error moves nothing. */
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
