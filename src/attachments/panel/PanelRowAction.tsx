/*
 * Draws the button at the end of a file's row and picks its label and its sign from the same two
 * inputs, the kind and whether the file is busy. A removing button looks the same in either state;
 * otherwise a busy file gets a progress ring around a stop square, an idle one a download arrow.
 * Both call the same press handler, so its owner must tell saving from cancelling.
 */
import { StyleSheet, View } from 'react-native';
import { Path } from '@/platform/svg';
import { Touchable } from '@/ui/controls';
import { Drawing, Icon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { DownloadProgressRing } from '../DownloadProgressRing';
import type { AttachmentsPanelAction, PanelFile } from './types';

interface PanelRowActionProps {
  item: PanelFile;
  kind: AttachmentsPanelAction['kind'];
  onPress: () => void;
}

function getLabel({ name, busy }: PanelFile, kind: AttachmentsPanelAction['kind']): string {
  if (kind === 'remove') return `Remove ${name}`;
  return busy ? `Cancel download of ${name}` : `Save ${name}`;
}

/** The button at the end of a file. */
export function PanelRowAction({ item, kind, onPress }: PanelRowActionProps) {
  // The hit slop adds 8 on each side of the button, 44 + 2 * 8 = 60, which fills ROW_HEIGHT
  // without reaching into the neighbouring rows.
  return (
    <Touchable accessibilityLabel={getLabel(item, kind)} hitSlop={8} onPress={onPress} style={styles.button}>
      <Sign item={item} kind={kind} />
    </Touchable>
  );
}

/**
 * An absent progress becomes null here, so the ring gets a single value for an unknown size.
 */
function Sign({ item: { busy, progress = null }, kind }: Omit<PanelRowActionProps, 'onPress'>) {
  const { colors } = useTheme();
  if (kind === 'remove') {
    return (
      <View style={[styles.badge, { backgroundColor: colors.bgSurfaceHovered }]}>
        <Icon name="close" size={12} color={colors.iconSecondary} />
      </View>
    );
  }
  if (busy) {
    return (
      <DownloadProgressRing
        progress={progress}
        color={colors.textPrimary}
        trackColor={colors.borderDividerStroke}
      >
        <View style={[styles.stop, { backgroundColor: colors.textPrimary }]} />
      </DownloadProgressRing>
    );
  }
  return (
    <Drawing
      width={20}
      height={20}
      viewBox="0 0 24 24"
      fill="none"
      stroke={colors.iconSecondary}
      strokeWidth={2}
    >
      <Path d="M3 15v4a2 2 0 0 0 2 2h14a2 2 0 0 0 2-2v-4M12 3v12M7 10l5 5 5-5" />
    </Drawing>
  );
}

const styles = StyleSheet.create({
  button: {
    width: 44,
    height: 44,
    marginRight: 6,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
  },
  badge: { width: 26, height: 26, borderRadius: 13, alignItems: 'center', justifyContent: 'center' },
  stop: { width: 9, height: 9, borderRadius: 2 },
});
