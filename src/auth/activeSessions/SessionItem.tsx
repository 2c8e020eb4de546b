/*
 * Draws one session as a row with a device tile, its texts and, while editing, a round button that
 * ends it. The button stays mounted and only folds to nothing, so it can animate in both
 * directions. Whether the row itself can be pressed depends on `onPress` and on edit mode, and
 * both variants share the same content.
 */
import { StyleSheet, View } from 'react-native';
import Animated, { type CSSTransitionProperties, cubicBezier } from 'react-native-reanimated';
import { Touchable } from '@/ui/controls';
import { type GlyphName, Icon } from '@/ui/icons';
import { IconTile } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

/**
 * The touch area is larger than the button: 22 plus a `hitSlop` of 11 on either side makes 44.
 */
const EDIT_DELETE_BUTTON_SIZE = 22;
const EDIT_DELETE_BUTTON_MARGIN = 14;

interface SessionItemProps {
  deviceName: string;
  application: string;
  location: string;
  /**
   * An empty `date` also drops the dot between it and the location.
   */
  lastActivity: { date: string; color?: string };
  isCurrentSession: boolean;
  isEditing?: boolean;
  showChevron?: boolean;
  onEndSession?: () => void;
  deviceType?: string;
  onPress?: () => void;
}

export function SessionItem({
  deviceName,
  application,
  location,
  lastActivity,
  isCurrentSession,
  isEditing = false,
  showChevron = true,
  onEndSession,
  deviceType = 'desktop',
  onPress,
}: SessionItemProps) {
  const { colors } = useTheme();
  // This device's own session never gets the button, even if a handler is passed.
  const canEnd = isEditing && !isCurrentSession && onEndSession !== undefined;
  const tile = getDeviceTile(deviceType);
  // Built once and placed below in either a touchable or a plain view. While editing it is the
  // plain view, so a tap that misses the end button does not open the details.
  const content = (
    <>
      <IconTile {...tile} size={40} />
      <View style={styles.texts}>
        <Typography numberOfLines={1}>{deviceName}</Typography>
        {application !== '' && (
          <Typography variant="body2" color={colors.textSecondary} numberOfLines={1}>
            {application}
          </Typography>
        )}
        <Typography variant="body2" color={colors.textTertiary}>
          {location}
          {location !== '' && lastActivity.date !== '' && ' · '}
          <Typography variant="body2" color={lastActivity.color ?? colors.textTertiary}>
            {lastActivity.date}
          </Typography>
        </Typography>
      </View>
      {showChevron && <Icon name="chevron-right" color={colors.iconSecondary} size={20} />}
    </>
  );
  // The folded button is still in the tree, so it is hidden from screen readers and disabled until
  // it can be used.
  return (
    <View style={styles.row}>
      <Animated.View aria-hidden={!canEnd} style={[styles.ending, unfolding, canEnd ? unfolded : folded]}>
        <Touchable
          accessibilityLabel={`End ${deviceName} session`}
          disabled={!canEnd}
          hitSlop={11}
          onPress={onEndSession}
          style={[styles.endButton, { backgroundColor: colors.staticRed }]}
        >
          <View style={styles.bar} />
        </Touchable>
      </Animated.View>
      {onPress && !isEditing ? (
        <Touchable onPress={onPress} style={styles.content}>
          {content}
        </Touchable>
      ) : (
        <View style={styles.content}>{content}</View>
      )}
    </View>
  );
}

/**
 * Looks for parts of the name in any letter case, and the first match wins: "Mobile Tablet" gets
 * the phone. Types that match nothing, and an empty one, get the monitor.
 */
function getDeviceTile(deviceType: string): { glyph: GlyphName; color: string } {
  const kind = deviceType.toLowerCase();
  if (kind.includes('mobile') || kind.includes('phone')) return { glyph: 'phone', color: '#5882FF' };
  if (kind.includes('tablet')) return { glyph: 'tablet', color: '#FF5A91' };
  return { glyph: 'monitor', color: '#1FADFF' };
}

/**
 * Both styles below must set each of these properties, or that property would jump instead of
 * moving.
 */
const unfolding: CSSTransitionProperties = {
  transitionProperty: ['width', 'marginRight', 'opacity', 'transform'],
  transitionDuration: 180,
  transitionTimingFunction: cubicBezier(0.215, 0.61, 0.355, 1),
};
/**
 * Width and margin both shrink to 0, so the folded button takes no room. Unfolding moves the
 * content by 22 + 14 = 36.
 */
const folded = { width: 0, marginRight: 0, opacity: 0, transform: [{ scale: 0.78 }] };
const unfolded = {
  width: EDIT_DELETE_BUTTON_SIZE,
  marginRight: EDIT_DELETE_BUTTON_MARGIN,
  opacity: 1,
  transform: [{ scale: 1 }],
};

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16 },
  content: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 12 },
  texts: { flex: 1 },
  ending: { alignItems: 'center' },
  endButton: {
    alignItems: 'center',
    justifyContent: 'center',
    width: EDIT_DELETE_BUTTON_SIZE,
    height: EDIT_DELETE_BUTTON_SIZE,
    borderRadius: EDIT_DELETE_BUTTON_SIZE / 2,
  },
  bar: { width: 10, height: 2, borderRadius: 1, backgroundColor: '#FFFFFF' },
});
