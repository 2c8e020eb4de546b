import { type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import { GlassControl } from '@/ui/glass';
import { AttachmentIcon } from '@/ui/icons';
import { Typography } from '@/ui/typography';
import { ATTACHMENTS_PILL_HEIGHT } from './panelMeasures';

interface AttachmentsPillProps {
  /** The names of all attachments, in their order. */
  fileNames: readonly string[];
  onPress: () => void;
  /** Measures the pill's outer box. */
  onLayout: (event: LayoutChangeEvent) => void;
  /** The panel is open. */
  isOpen?: boolean;
  /** There is space for only one icon. */
  isCompact?: boolean;
}

const FAN_SIZE = 3;
const DEGREES_APART = 8;

/** The button that stands for all attachments: the icons of the first ones, and the number of the others. */
export function AttachmentsPill({
  fileNames,
  onPress,
  onLayout,
  isOpen,
  isCompact = false,
}: AttachmentsPillProps) {
  const others = isCompact ? 0 : fileNames.length - FAN_SIZE;
  return (
    <View onLayout={onLayout}>
      <GlassControl
        accessibilityLabel={`Attachments, ${fileNames.length}`}
        aria-expanded={isOpen}
        cornerRadius={ATTACHMENTS_PILL_HEIGHT / 2}
        padding={0}
        onPress={onPress}
        style={styles.pill}
      >
        <View style={styles.fan}>
          {fileNames.slice(0, isCompact ? 1 : FAN_SIZE).map((name, place) => (
            <View
              // biome-ignore lint/suspicious/noArrayIndexKey: names may be equal, and the position decides about the look
              key={place}
              style={[
                styles.icon,
                {
                  marginLeft: place > 0 ? -8 : 0,
                  zIndex: FAN_SIZE - place,
                  transform: [{ rotate: `${(place - 1) * DEGREES_APART}deg` }],
                },
              ]}
            >
              <AttachmentIcon fileName={name} variant="medium" width={20} height={22} />
            </View>
          ))}
        </View>
        {others > 0 && (
          <Typography weight="500" font="secondary" style={styles.count}>
            {`+${others}`}
          </Typography>
        )}
      </GlassControl>
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    height: ATTACHMENTS_PILL_HEIGHT,
    minWidth: ATTACHMENTS_PILL_HEIGHT,
    flexDirection: 'row',
    gap: 6,
    paddingHorizontal: 16,
  },
  fan: { flexDirection: 'row' },
  icon: { width: 22, height: 24, alignItems: 'center', justifyContent: 'center' },
  count: { fontSize: 14, lineHeight: 18 },
});
