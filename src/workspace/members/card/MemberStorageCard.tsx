/*
 * Shows how much storage a member uses, as text and, if there is a limit, as a bar. The state in
 * `usage` picks the wording and the colours, and `percent` sets the length of the bar.
 */
import { StyleSheet, View } from 'react-native';
import { SafeLinearGradient } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { WorkspaceSectionCard } from '../../kit';
import { formatMemberStorageUsage, type MemberStorageUsage } from '../../organization/storage';
import { MEMBER_CARD_COPY } from '../form/formTexts';

interface MemberStorageCardProps {
  usage: MemberStorageUsage;
  isDeleted: boolean;
}

/**
 * Both points lie at half height, so the gradient runs straight from left to right.
 */
const LEFT = { x: 0, y: 0.5 };
const RIGHT = { x: 1, y: 0.5 };

const STATE_TEXTS = {
  normal: MEMBER_CARD_COPY.storageTitle,
  warning: MEMBER_CARD_COPY.storageWarning,
  full: MEMBER_CARD_COPY.storageFull,
};

/**
 * A null `limitGb` means there is nothing to measure against, so the bar is left out and the text
 * stands alone. With a `percent` of 42.6 the bar is 42.6% wide, while screen readers hear "43%
 * used".
 */
export function MemberStorageCard({ usage, isDeleted }: MemberStorageCardProps) {
  const { colors } = useTheme();
  const isNormal = usage.state === 'normal';
  // Used only in the normal state: a warning keeps its alarming colours even for a deleted member.
  // The grey is given twice because a gradient takes a list of colours, and two equal ones give a
  // flat fill.
  const calm = isDeleted
    ? [colors.textTertiary, colors.textTertiary]
    : [colors.summarizerIconGradTop, colors.summarizerIconGradBottom];
  return (
    <WorkspaceSectionCard testID="member-storage" title={MEMBER_CARD_COPY.storageTitle}>
      <View style={styles.content}>
        <View style={styles.texts}>
          <Typography
            color={isNormal ? colors.textSecondary : colors.statusErrorMessage}
            numberOfLines={1}
            style={styles.state}
            weight={isNormal ? '400' : '500'}
          >
            {STATE_TEXTS[usage.state]}
          </Typography>
          <Typography testID="member-storage-value">{formatMemberStorageUsage(usage)}</Typography>
        </View>
        {usage.limitGb !== null && (
          <View
            accessible
            accessibilityLabel={`${Math.round(usage.percent)}% used`}
            accessibilityRole="progressbar"
            style={[styles.bar, { backgroundColor: colors.bgSurfaceHovered }]}
            testID="member-storage-bar"
          >
            <SafeLinearGradient
              colors={isNormal ? calm : [colors.statusAttention, colors.statusErrorMessage]}
              end={RIGHT}
              start={LEFT}
              style={[styles.fill, { width: `${usage.percent}%` }]}
            />
          </View>
        )}
      </View>
    </WorkspaceSectionCard>
  );
}

/**
 * `overflow` clips the fill to the rounded ends of the bar. The radius is half the height, 3 of 6,
 * so change both together, in `bar` and in `fill`.
 */
const styles = StyleSheet.create({
  content: { gap: 12, padding: 16 },
  texts: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  state: { flex: 1 },
  bar: { height: 6, borderRadius: 3, overflow: 'hidden' },
  fill: { height: 6, borderRadius: 3 },
});
