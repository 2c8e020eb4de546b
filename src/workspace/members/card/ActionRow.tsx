/*
 * Draws a settings row for one action, in the error colour if it is dangerous and the link colour
 * otherwise, but greyed out without a handler.
 */
import type { ComponentProps } from 'react';
import { ActivityIndicator } from 'react-native';
import { SettingsCardRow } from '@/ui/pages';
import { useTheme } from '@/ui/theme';

interface ActionRowProps
  extends Pick<ComponentProps<typeof SettingsCardRow>, 'label' | 'subtitle' | 'disabled' | 'onPress'> {
  isDangerous?: boolean;
  /**
   * Only adds a spinner. It doesn't disable the row, so callers pass `disabled` too.
   */
  isRunning?: boolean;
}

/** Without `onPress` it only explains why the action isn't available. */
export function ActionRow({ isDangerous = false, isRunning = false, ...row }: ActionRowProps) {
  const { colors } = useTheme();
  const color = isDangerous ? colors.statusErrorMessage : colors.textLink;
  return (
    <SettingsCardRow
      {...row}
      labelColor={row.onPress ? color : colors.textTertiary}
      right={isRunning ? <ActivityIndicator color={color} size="small" /> : undefined}
    />
  );
}
