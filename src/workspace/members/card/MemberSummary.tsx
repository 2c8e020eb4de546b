/*
 * Draws the head of a member's card: an avatar beside the name, role badge, address and a row of
 * status badges. It keeps no state of its own. The name and the three status flags are worked out
 * anew from the record on every render, so a changed record shows at once, and the row of badges
 * is left out when no flag holds.
 */
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/ui/avatar';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { RoleBadge, StatusBadge } from '../../kit';
import type { WorkspaceMemberRecord } from '../../types';
import { MEMBER_CARD_COPY } from '../form/formTexts';
import { getMemberDisplayName } from '../memberName';

export function MemberSummary({ member }: { member: WorkspaceMemberRecord }) {
  const { colors } = useTheme();
  const name = getMemberDisplayName(member);
  // Compared with `true`, so that a record without the flag counts as not deleted. The same holds
  // for the two flags below.
  const isDeleted = member.deleted === true;
  // Deletion outranks the other two: a deleted member whose sign-in is also locked gets just the
  // deleted badge. Locked and pending don't exclude each other and can stand side by side.
  const isLocked = !isDeleted && member.signInLocked === true;
  const isPending = !isDeleted && member.needChangePassword === true;
  return (
    <View style={[styles.card, { backgroundColor: colors.bgSurface }]} testID="member-summary">
      <Avatar isInactive={isDeleted} name={name} size={56} />
      <View style={styles.texts}>
        <View style={styles.title}>
          <Typography numberOfLines={2} style={styles.name} weight="600">
            {name}
          </Typography>
          <RoleBadge role={member.domainRole} />
        </View>
        <Typography color={colors.textTertiary} ellipsizeMode="middle" numberOfLines={1} variant="body2">
          {member.domainAddress}
        </Typography>
        {(isDeleted || isLocked || isPending) && (
          <View style={styles.badges}>
            {isDeleted && (
              <StatusBadge
                label={MEMBER_CARD_COPY.statusDeleted}
                testID="member-status-deleted"
                tone="danger"
              />
            )}
            {isLocked && (
              <StatusBadge
                label={MEMBER_CARD_COPY.statusLocked}
                testID="member-status-locked"
                tone="warning"
              />
            )}
            {isPending && (
              <StatusBadge
                label={MEMBER_CARD_COPY.statusPending}
                testID="member-status-pending"
                tone="neutral"
              />
            )}
          </View>
        )}
      </View>
    </View>
  );
}

/**
 * `flexShrink` on the name makes a long one wrap and give way within the row; otherwise it would
 * push the role badge out of the card.
 */
const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: 16, padding: 16, borderRadius: 20 },
  texts: { flex: 1, gap: 2 },
  title: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1 },
  badges: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 6 },
});
