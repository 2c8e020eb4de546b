/*
 * Draws one member as a row of a grouped list: avatar, name, address, a badge for the role or for
 * deletion, storage use, and at the end a spinner or a menu button. A Pressable fills the row
 * beneath this content, so a tap opens the member and a long press copies the address. The row
 * changes nothing itself: it hands the record it was drawn with back through its callbacks, and
 * the parent decides what happens.
 */
import { memo } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native';
import { Avatar } from '@/ui/avatar';
import { Touchable } from '@/ui/controls';
import { Icon } from '@/ui/icons';
import { type MenuAnchor, useMenuAnchor } from '@/ui/menu';
import { GroupRow, RowDivider } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { MEMBER_ROLE_LABELS, StatusBadge } from '../../kit';
import { formatMemberStorageUsage, getMemberStorageUsage } from '../../organization/storage';
import type { WorkspaceMemberRecord } from '../../types';
import { getMemberDisplayName } from '../memberName';
import { USERS_LIST_COPY } from './listTexts';

interface MemberRowProps {
  member: WorkspaceMemberRecord;
  isFirst: boolean;
  isLast: boolean;
  /**
   * If false, the row loses its tap, its button role, its pressed background and its tab stop, but
   * a long press still copies the address.
   */
  canOpen: boolean;
  /**
   * Has no effect while isBusy is true, because the spinner then takes the button's place.
   */
  hasActions: boolean;
  /** A request for this member is under way. */
  isBusy: boolean;
  /**
   * Null is passed on to the storage calculation as it is.
   */
  storageLimitGb: number | null;
  onOpen: (member: WorkspaceMemberRecord) => void;
  onOpenMenu: (member: WorkspaceMemberRecord, anchor?: MenuAnchor) => void;
  onCopyEmail: (member: WorkspaceMemberRecord) => void;
}

/**
 * Shorter than React Native's default of 500 ms.
 */
const LONG_PRESS_MS = 350;
/** The left edge of the texts. */
const TEXT_START = 68;
/**
 * Makes the narrow button easier to hit: 24 wide plus 8 and 12 gives 44 points. The left 8 stay
 * within the row's gap of 12, and the right 12 within its padding of 16.
 */
const ACTIONS_HIT_SLOP = { top: 12, bottom: 12, left: 8, right: 12 };

/** Memoised: lists have thousands of rows, and each is redrawn only if its own props change. */
export const MemberRow = memo(function MemberRow({
  member,
  isFirst,
  isLast,
  canOpen,
  hasActions,
  isBusy,
  storageLimitGb,
  onOpen,
  onOpenMenu,
  onCopyEmail,
}: MemberRowProps) {
  const { colors } = useTheme();
  // The hook supplies only the anchor; the member is added here, so the parent can use one
  // callback for all rows.
  const { button, press } = useMenuAnchor((anchor) => onOpenMenu(member, anchor));
  // A record without the deleted flag counts as not deleted.
  const { domainAddress, domainRole, deleted: isDeleted = false } = member;
  const name = getMemberDisplayName(member);
  return (
    <GroupRow isFirst={isFirst} isLast={isLast} testID="workspace-users-row">
      {!isFirst && <RowDivider start={TEXT_START} />}
      {/* Lies beneath the row's content: a button must not contain another button. */}
      <Pressable
        accessibilityHint={canOpen ? 'Opens the user' : undefined}
        accessibilityLabel={`${name}, ${domainAddress}`}
        accessibilityRole={canOpen ? 'button' : undefined}
        delayLongPress={LONG_PRESS_MS}
        onLongPress={() => onCopyEmail(member)}
        onPress={canOpen ? () => onOpen(member) : undefined}
        style={({ pressed }) => [
          StyleSheet.absoluteFill,
          pressed && canOpen && { backgroundColor: colors.bgSurfaceHovered },
        ]}
        tabIndex={canOpen ? 0 : -1}
      />
      <View style={styles.row}>
        <Avatar isInactive={isDeleted} name={name} style={styles.seen} />
        <View aria-hidden style={[styles.texts, styles.seen]}>
          <Typography
            color={isDeleted ? colors.textTertiary : colors.textPrimary}
            numberOfLines={1}
            testID="workspace-users-row-name"
            weight="500"
          >
            {name}
          </Typography>
          <Typography color={colors.textTertiary} ellipsizeMode="middle" numberOfLines={1} variant="body2">
            {domainAddress}
          </Typography>
        </View>
        <View style={[styles.meta, styles.seen]}>
          <StatusBadge
            label={isDeleted ? USERS_LIST_COPY.deletedBadge : MEMBER_ROLE_LABELS[domainRole]}
            style={styles.badge}
            testID={isDeleted ? 'workspace-users-row-deleted' : 'workspace-users-row-role'}
            tone="neutral"
          />
          <StorageText member={member} limitGb={storageLimitGb} />
        </View>
        {isBusy ? (
          <ActivityIndicator
            accessibilityLabel="In progress"
            color={colors.iconSecondary}
            size="small"
            style={styles.actions}
          />
        ) : (
          hasActions && (
            <Touchable
              ref={button}
              accessibilityHint={name}
              accessibilityLabel={USERS_LIST_COPY.rowActionsLabel}
              hitSlop={ACTIONS_HIT_SLOP}
              onPress={press}
              style={styles.actions}
              testID="workspace-users-row-actions"
            >
              <Icon name="ellipsis" color={colors.iconSecondary} size={20} />
            </Touchable>
          )
        )}
      </View>
    </GroupRow>
  );
});

/**
 * Takes both the colour and the text from one usage object, so the two can't disagree. Every state
 * except 'normal' gets the error colour.
 */
function StorageText({ member, limitGb }: { member: WorkspaceMemberRecord; limitGb: number | null }) {
  const { colors } = useTheme();
  const usage = getMemberStorageUsage({
    usedBytes: member.usedStorage,
    limitGb,
    isDeleted: member.deleted,
  });
  return (
    <Typography
      align="right"
      color={usage.state === 'normal' ? colors.textTertiary : colors.statusErrorMessage}
      numberOfLines={1}
      testID="workspace-users-row-storage"
      variant="caption"
    >
      {formatMemberStorageUsage(usage)}
    </Typography>
  );
}

/**
 * The row is 'box-none' and its avatar, texts and badge are 'none', so that touches on them reach
 * the Pressable beneath. The menu button has no such style and keeps its own presses. New content
 * that should not block taps on the row needs `seen` too.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 66,
    paddingHorizontal: 16,
    paddingVertical: 10,
    pointerEvents: 'box-none',
  },
  seen: { pointerEvents: 'none' },
  texts: { flex: 1 },
  meta: { maxWidth: '34%', alignItems: 'flex-end', gap: 4 },
  badge: { alignSelf: 'flex-end' },
  actions: { width: 24, alignItems: 'center' },
});
