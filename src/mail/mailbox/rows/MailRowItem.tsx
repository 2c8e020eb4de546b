/*
 * Draws one message of a list as siblings: a pressable area with the texts, the avatar and the
 * star laid over it, and a line of chips below. The texts come from the props, with defaults for
 * what is absent, and the search text is marked in them. While the row is swiped open, a press on
 * the message, the avatar, the star or the attachments asks for the swipe to be closed instead of
 * doing its usual work.
 */
import { memo } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import type { MessageRow } from '@/mail/records';
import { LIST_ROW, ROW_PART } from '@/platform/listKeys';
import { formatMailTime } from '@/ui/dates/mailTime';
import { Glyph, MessageExpirationIcon, ReplyStateIcons } from '@/ui/icons';
import { getUnchosenColor, useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import type { EmailAttachment } from './emailListItem';
import { markMatches } from './markMatches';
import { AVATAR_SIZE, RowAvatar } from './RowAvatar';
import { AttachmentChips, CopyCodeChip } from './RowChips';
import { CHIP_MARGIN, ROW_MARGIN, TEXT_LINE, TOP_LINE } from './rowSize';
import { getEncryptedPreview, getRowSummary, type RowPeople } from './rowTexts';
import type { SwipedRowProps } from './swipe/rowActions';

export interface MailRowItemProps extends RowPeople, SwipedRowProps {
  subject: string;
  preview: string;
  time: string;
  /** The verification code that the row offers for copying. */
  code?: string;
  /** The search text. Each occurrence in the row is marked. */
  highlightText?: string;
  /**
   * Shown as it is. When absent, the text is formatted from `time`.
   */
  displayTime?: string;
  isStarred?: boolean;
  isAnswered?: boolean;
  isForwarded?: boolean;
  /**
   * Absent means read: regular weight and no dot.
   */
  isRead?: boolean;
  isSelected?: boolean;
  attachments?: EmailAttachment[];
  onPressIn?: () => void;
  onPress?: () => void;
  /** Search results have neither of these handlers: there a touch on the star or the avatar opens the message. */
  onStarPress?: () => void;
  onAvatarPress?: () => void;
  /**
   * Only puts the badge on the avatar here. What replaces the preview depends on `encryptionType`.
   */
  isEncrypted?: boolean;
  encryptionType?: MessageRow['encryptionType'];
  /** The sender pretends to be the mail service. */
  isSuspicious?: boolean;
  /**
   * Shown from 2 on.
   */
  threadSize?: number;
  expiredAt?: string;
}

/**
 * Default for absent handlers, so that `orClose` has a function to return in either case.
 */
const nothing = () => {};

/**
 * One message of a list. Its controls lie beside each other and not inside one another, so that screen readers and the
 * keyboard reach each of them.
 */
export const MailRowItem = memo(function MailRowItem(row: MailRowItemProps) {
  const {
    sender,
    subject = '',
    preview,
    highlightText,
    time,
    code,
    displayTime = formatMailTime(time),
    isStarred = false,
    isAnswered,
    isForwarded,
    isRead = true,
    isSelected = false,
    attachments = [],
    onPressIn,
    onPress = nothing,
    onStarPress,
    onAvatarPress,
    isSwipeOpen = false,
    onRequestCloseSwipe = nothing,
    isEncrypted = false,
    encryptionType,
    threadSize = 0,
    expiredAt,
    isSentFolder = false,
    isDraftsFolder = false,
    isSuspicious = false,
    swipeActions,
  } = row;
  const { colors } = useTheme();
  // Returns one of the given handlers and no new function, so a memoized child such as the star
  // isn't drawn again while the caller's handlers stay the same.
  const orClose = (act: () => void) => (isSwipeOpen ? onRequestCloseSwipe : act);
  // Gets the row as it was passed in, without the defaults above.
  const summary = getRowSummary(row);
  // Null or undefined lets the ordinary preview through, with its marks. A text takes the
  // preview's place and isn't marked.
  const encryptedPreview = getEncryptedPreview(encryptionType, isSentFolder);
  const weight = isRead ? '400' : '600';
  const mark = (text: string) => markMatches(text, highlightText, colors.selectionBg);
  // With marks, their group has the automatic left margin and the time follows close behind;
  // without them the time has that margin itself. The group and the style of the time must
  // therefore depend on the same condition.
  const hasMarks = isSuspicious || isAnswered || isForwarded || expiredAt !== undefined;
  // Also moves the lower margin: with chips the message ends in CHIP_MARGIN, and the line of chips
  // carries ROW_MARGIN.
  const hasChips = code !== undefined || attachments.length > 0;
  // The name falls back to the address also when it is an empty string, hence `||`.
  const avatar = (
    <RowAvatar
      name={sender.name || sender.address}
      isDraft={isDraftsFolder}
      isEncrypted={isEncrypted}
      isSelected={isSelected}
    />
  );
  // The order matters: the avatar and the star come after the message, so they lie above it and
  // receive their own touches. The attachments repeat the message's press for the area below it,
  // but stay out of the tab order, as the keyboard already finds that action on the message.
  return (
    <>
      <Pressable
        {...LIST_ROW}
        accessibilityRole="button"
        accessibilityActions={swipeActions?.map(({ name, label }) => ({ name, label }))}
        onAccessibilityAction={({ nativeEvent }) =>
          swipeActions?.find(({ name }) => name === nativeEvent.actionName)?.perform()
        }
        onPressIn={onPressIn}
        onPress={orClose(onPress)}
        style={[styles.message, hasChips && styles.aboveChips]}
      >
        <View style={styles.topLine}>
          <Typography numberOfLines={1} weight={weight} style={styles.summary}>
            {mark(summary)}
          </Typography>
          {threadSize > 1 && (
            <Typography color={colors.textTertiary} style={styles.small}>
              {threadSize}
            </Typography>
          )}
          {!isRead && <UnreadMark />}
          {hasMarks && (
            <View style={styles.marks}>
              {isSuspicious && (
                <View accessible accessibilityRole="image" accessibilityLabel="Suspicious sender">
                  <Glyph name="attention" size={16} color={colors.statusErrorMessage} />
                </View>
              )}
              {expiredAt && <MessageExpirationIcon expiredAt={expiredAt} size={14} />}
              <ReplyStateIcons answered={isAnswered} forwarded={isForwarded} />
            </View>
          )}
          <Typography
            color={colors.textTertiary}
            style={[styles.small, hasMarks ? styles.besideMarks : styles.time]}
          >
            {displayTime}
          </Typography>
        </View>
        <Typography numberOfLines={1} weight={weight} style={styles.text}>
          {mark(subject)}
        </Typography>
        <Typography numberOfLines={1} color={colors.textTertiary} style={styles.text}>
          {encryptedPreview ?? mark(preview)}
        </Typography>
      </Pressable>

      {onAvatarPress ? (
        <Pressable
          {...ROW_PART}
          accessibilityRole="checkbox"
          accessibilityLabel={`Select message from ${sender.name || sender.address}`}
          aria-checked={isSelected}
          onPress={orClose(onAvatarPress)}
          style={styles.avatar}
        >
          {avatar}
        </Pressable>
      ) : (
        <View aria-hidden style={[styles.avatar, styles.untouchable]}>
          {avatar}
        </View>
      )}
      <Star isStarred={isStarred} onPress={onStarPress && orClose(onStarPress)} />

      {hasChips && (
        <View style={styles.chips}>
          {code !== undefined && <CopyCodeChip code={code} isSelected={isSelected} />}
          {attachments.length > 0 && (
            <Pressable
              tabIndex={-1}
              onPressIn={onPressIn}
              onPress={orClose(onPress)}
              style={styles.attachments}
            >
              <AttachmentChips attachments={attachments} isSelected={isSelected} />
            </Pressable>
          )}
        </View>
      )}
    </>
  );
});

/** Memoized parts that are the same in nearly every row. A view that is reused for another message keeps them. */
const UnreadMark = memo(function UnreadMark() {
  // Having no props, it is skipped whenever the row is drawn again; only the hook in it can cause
  // a new drawing.
  const { colors } = useTheme();
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel="Unread"
      style={[styles.unread, { backgroundColor: colors.staticNeon }]}
    />
  );
});

const Star = memo(function Star({ isStarred, onPress }: { isStarred: boolean; onPress?: () => void }) {
  const theme = useTheme();
  const star = (
    <Glyph
      name={isStarred ? 'star-filled' : 'star'}
      size={STAR_SIZE}
      color={isStarred ? theme.colors.iconStar : getUnchosenColor(theme)}
    />
  );
  // Without a handler the star is just a sign, and touches pass through it to the message below.
  // Only a filled star gets a role and a label.
  if (!onPress) {
    return (
      <View
        accessible={isStarred}
        accessibilityRole={isStarred ? 'image' : undefined}
        accessibilityLabel={isStarred ? 'Starred' : undefined}
        style={[styles.star, styles.untouchable]}
      >
        {star}
      </View>
    );
  }
  // The label names what a press will do, not the present state.
  return (
    <Pressable
      {...ROW_PART}
      accessibilityRole="button"
      accessibilityLabel={isStarred ? 'Remove message from starred' : 'Mark message as starred'}
      onPress={onPress}
      style={styles.star}
    >
      {star}
    </Pressable>
  );
});

const SIDE = 16;
const STAR_SIZE = 28;
const TOUCH_SIZE = 44;
/**
 * 16 + 56 + 12 = 84: the message texts and the chips both start there.
 */
const TEXTS_LEFT = SIDE + AVATAR_SIZE + 12;

/**
 * The star's touch area reaches (44 - 28) / 2 = 8 beyond the glyph on each side, so `right` is 16
 * - 8 = 8 and the glyph itself ends 16 from the edge. Its centre lies on the border between
 * subject and preview. The avatar's padding widens its touch area to 16 + 56 + 6 = 78, just short
 * of the texts at 84.
 */
const styles = StyleSheet.create({
  message: { paddingLeft: TEXTS_LEFT, paddingRight: SIDE, paddingVertical: ROW_MARGIN },
  aboveChips: { paddingBottom: CHIP_MARGIN },
  topLine: { flexDirection: 'row', height: TOP_LINE, alignItems: 'center', gap: 6 },
  summary: { fontSize: 16, lineHeight: TOP_LINE, flexShrink: 1 },
  small: { fontSize: 13, lineHeight: 18, flexShrink: 0 },
  unread: { width: 10, height: 10, borderRadius: 5 },
  marks: { flexDirection: 'row', alignItems: 'center', gap: 4, marginLeft: 'auto', paddingLeft: 2 },
  // At least this wide. The sender, the number of messages and the dot share the rest of the line.
  time: { marginLeft: 'auto', minWidth: '15%', textAlign: 'right' },
  besideMarks: { marginLeft: -2 },
  // The line keeps its height when the message has no text.
  text: { fontSize: 14, lineHeight: TEXT_LINE, minHeight: TEXT_LINE, marginRight: STAR_SIZE + 4 },
  avatar: {
    position: 'absolute',
    left: 0,
    top: 0,
    paddingLeft: SIDE,
    paddingTop: ROW_MARGIN + 3,
    paddingRight: 6,
  },
  star: {
    position: 'absolute',
    top: ROW_MARGIN + TOP_LINE + TEXT_LINE - TOUCH_SIZE / 2,
    right: SIDE - (TOUCH_SIZE - STAR_SIZE) / 2,
    width: TOUCH_SIZE,
    height: TOUCH_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
  },
  untouchable: { pointerEvents: 'none' },
  chips: {
    flexDirection: 'row',
    gap: 6,
    paddingLeft: TEXTS_LEFT,
    paddingRight: SIDE,
    paddingBottom: ROW_MARGIN,
  },
  attachments: { flex: 1 },
});
