/*
 * Draws the rows of the panel's list that aren't files: the heading of a message and the
 * placeholder for files still loading. The heading builds its content once and wraps it either in
 * a pressable that hands back the section's id or, without a handler, in a plain view announced as
 * a header. Neither row keeps state of its own.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Line } from 'react-native-svg';
import { Avatar } from '@/ui/avatar';
import { Touchable } from '@/ui/controls';
import { Drawing } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { ROW_HEIGHT } from './panelMeasures';
import type { PanelSection } from './types';

interface PanelSectionRowProps {
  item: PanelSection;
  /**
   * Leaves out the dashed divider, which separates a heading from the rows before it.
   */
  isFirst: boolean;
  onPress?: (id: string) => void;
}

/** The heading above the files of one message: its sender and its date. */
export const PanelSectionRow = memo(function PanelSectionRow({
  item: { id, name, meta, highlighted },
  isFirst,
  onPress,
}: PanelSectionRowProps) {
  const { colors } = useTheme();
  // The wrapper is read as one element, so name and date are joined: "Support" and "3 May" give
  // "Support, 3 May". Without a date no comma is left over.
  const label = meta ? `${name}, ${meta}` : name;
  const content = (
    <>
      <Avatar name={name} size={20} letterStyle={styles.letter} />
      <Typography weight="600" numberOfLines={1} style={styles.name}>
        {name}
      </Typography>
      {!!meta && (
        <Typography numberOfLines={1} color={colors.textTertiary} style={styles.date}>
          {meta}
        </Typography>
      )}
      {highlighted && (
        <Typography numberOfLines={1} color={colors.textTertiary} style={styles.tag}>
          This email
        </Typography>
      )}
    </>
  );
  // The divider's line lies at 0.5 because a stroke of 1 is centred on it and so fills the
  // drawing's height from 0 to 1.
  return (
    <>
      {!isFirst && (
        <Drawing height={1} width="100%" style={styles.divider}>
          <Line
            x1="0"
            x2="100%"
            y1={0.5}
            y2={0.5}
            stroke={colors.borderDividerStroke}
            strokeDasharray="4 4"
          />
        </Drawing>
      )}
      {onPress ? (
        <Touchable
          accessibilityLabel={label}
          accessibilityHint="Shows this email in the thread"
          onPress={() => onPress(id)}
          style={styles.section}
        >
          {content}
        </Touchable>
      ) : (
        <View accessible accessibilityRole="header" accessibilityLabel={label} style={styles.section}>
          {content}
        </View>
      )}
    </>
  );
});

/** A placeholder for the files of a message that is still loading. */
export function PanelLoadingRow() {
  const { colors } = useTheme();
  // The block lines up with the icon in PanelRow, also 32 by 35: there a padding of 12 plus half
  // of the 4 to spare in the 36 wide box gives the same 14 from the left.
  return (
    <View style={styles.loading}>
      <View style={[styles.block, { backgroundColor: colors.bgSurfaceHovered }]} />
      <Typography color={colors.textTertiary} style={styles.date}>
        Loading files…
      </Typography>
    </View>
  );
}

/**
 * When space is short, the name gives way while date and tag keep their width. The automatic
 * margin pushes the tag to the right edge.
 */
const styles = StyleSheet.create({
  section: {
    height: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingTop: 6,
    paddingHorizontal: 14,
    outlineOffset: -2,
  },
  divider: { marginTop: 6, marginBottom: 2, marginHorizontal: 14, width: 'auto' },
  letter: { fontSize: 11, lineHeight: 14 },
  name: { flexShrink: 1, minWidth: 0, fontSize: 14, lineHeight: 18 },
  date: { flexShrink: 0, fontSize: 13, lineHeight: 18 },
  tag: { flexShrink: 0, marginLeft: 'auto', fontSize: 12, lineHeight: 18 },
  loading: { height: ROW_HEIGHT, flexDirection: 'row', alignItems: 'center', gap: 12, paddingLeft: 14 },
  block: { width: 32, height: 35, borderRadius: 6 },
});
