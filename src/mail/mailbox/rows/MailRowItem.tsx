import { memo } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { Avatar } from '@/ui/avatar';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import type { MailRowItemProps } from '../types';

export const MailRowItem = memo(function MailRowItem({
  sender,
  subject,
  preview,
  displayTime,
  isRead = true,
  isSelected = false,
  onPressIn,
  onPress,
}: MailRowItemProps) {
  const { colors } = useTheme();
  const weight = isRead ? '400' : '600';
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityState={{ selected: isSelected }}
      onPressIn={onPressIn}
      onPress={onPress}
      style={[styles.row, { backgroundColor: isSelected ? colors.bgSurfaceHovered : colors.bgSurface }]}
    >
      <Avatar name={sender.name || sender.email} size={56} hideLetter={isSelected} />
      <View style={styles.texts}>
        <View style={styles.line}>
          <Typography weight={weight} numberOfLines={1} style={styles.fill}>
            {sender.name || sender.email}
          </Typography>
          <Typography variant="body2" color={colors.textTertiary}>
            {displayTime}
          </Typography>
        </View>
        <Typography variant="body2" weight={weight} numberOfLines={1}>
          {subject}
        </Typography>
        <Typography variant="body2" color={colors.textTertiary} numberOfLines={1}>
          {preview}
        </Typography>
      </View>
    </Pressable>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12, paddingHorizontal: 16, paddingVertical: 10, minHeight: 92 },
  texts: { flex: 1, minWidth: 0 },
  line: { flexDirection: 'row', gap: 8 },
  fill: { flex: 1 },
});
