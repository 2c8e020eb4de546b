import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { AS_HIGH_AS_CONTENT, BottomSheetComponent, type BottomSheetComponentProps } from '../sheets';
import { useTheme } from '../theme';
import { Typography } from '../typography';

interface MessageSheetProps
  extends Pick<
    BottomSheetComponentProps,
    'ref' | 'detents' | 'backgroundColor' | 'onDidPresent' | 'onDismiss'
  > {
  title: string;
  texts?: readonly string[];
  /** The user can't close the sheet. */
  isHeld?: boolean;
  testID?: string;
  /** Mounted anew each time the sheet opens. */
  children?: ReactNode;
}

/** A sheet with a title, a text and buttons, for a question or a step of a longer flow. */
export function MessageSheet({
  title,
  texts = [],
  isHeld = false,
  testID,
  detents = AS_HIGH_AS_CONTENT,
  children,
  ...sheet
}: MessageSheetProps) {
  const { colors } = useTheme();
  return (
    <BottomSheetComponent
      {...sheet}
      accessibilityLabel={title}
      detents={detents}
      dismissible={!isHeld}
      draggable={!isHeld}
    >
      <View style={[styles.content, detents !== AS_HIGH_AS_CONTENT && styles.filling]} testID={testID}>
        <Typography accessibilityRole="header" variant="h3" font="secondary" weight="700">
          {title}
        </Typography>
        {texts.map((text) => (
          <Typography key={text} variant="description" color={colors.textSecondary}>
            {text}
          </Typography>
        ))}
        {children}
      </View>
    </BottomSheetComponent>
  );
}

const styles = StyleSheet.create({
  content: { gap: 12, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 8 },
  filling: { flex: 1, paddingBottom: 24 },
});
