import { memo } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { formatMailTime } from '@/mail/people/mailTime';
import type { MessageRow } from '@/mail/records';
import { LIST_ROW, ROW_PART } from '@/platform/listKeys';
import { Glyph, MessageExpirationIcon, ReplyStateIcons } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import type { EmailAttachment } from './emailListItem';
import { MarkedText } from './MarkedText';
import { AVATAR_SIZE, RowAvatar } from './RowAvatar';
import { AttachmentChips, CopyCodeChip } from './RowChips';
import { CHIP_MARGIN, ROW_MARGIN, TEXT_LINE, TOP_LINE } from './rowSize';
import { getEncryptedPreview, getRowSummary, type RowPeople } from './rowTexts';
import type { RowAction } from './swipe/rowActions';

export interface MailRowItemProps extends RowPeople {
  subject: string;
  preview: string;
  time: string;
  /** For copying. */
  code?: string;
  /** Search text that is marked wherever it occurs. */
  highlightText?: string;
  displayTime?: string;
  isStarred?: boolean;
  isAnswered?: boolean;
  isForwarded?: boolean;
  isRead?: boolean;
  isSelected?: boolean;
  attachments?: EmailAttachment[];
  onPressIn?: () => void;
  onPress?: () => void;
  onStarPress?: () => void;
  onAvatarPress?: () => void;
  /** These three come from the swipeable row around it. */
  isSwipeOpen?: boolean;
  onRequestCloseSwipe?: () => void;
  /** For screen readers, which do not swipe. */
  swipeActions?: readonly RowAction[];
  isEncrypted?: boolean;
  encryptionType?: MessageRow['encryptionType'];
  /** The sender poses as the service. */
  isSuspicious?: boolean;
  threadSize?: number;
  expiredAt?: string;
}

const nothing = () => {};

/**
 * One message of a list. Its controls lie beside each other, not inside one another, so that screen readers and the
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
    onStarPress = nothing,
    onAvatarPress = nothing,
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
  const orClose = (act: () => void) => (isSwipeOpen ? onRequestCloseSwipe : act);
  const summary = getRowSummary(row);
  const encryptedPreview = getEncryptedPreview(encryptionType, isSentFolder);
  const weight = isRead ? '400' : '600';
  const hasChips = code !== undefined || attachments.length > 0;
  return (
    <View style={{ backgroundColor: isSelected ? colors.bgSurfaceHovered : colors.bgSurface }}>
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
          <View style={styles.about}>
            <MarkedText searched={highlightText} weight={weight} style={styles.summary}>
              {summary}
            </MarkedText>
            {threadSize > 1 && (
              <Typography color={colors.textTertiary} style={styles.small}>
                {threadSize}
              </Typography>
            )}
            {!isRead && (
              <View
                accessible
                accessibilityRole="image"
                accessibilityLabel="Unread"
                style={[styles.unread, { backgroundColor: colors.staticNeon }]}
              />
            )}
          </View>
          <View style={styles.state}>
            {isSuspicious && (
              <View accessible accessibilityRole="image" accessibilityLabel="Suspicious sender">
                <Glyph name="attention" size={16} color={colors.statusErrorMessage} />
              </View>
            )}
            {expiredAt && <MessageExpirationIcon expiredAt={expiredAt} size={14} />}
            <ReplyStateIcons answered={isAnswered} forwarded={isForwarded} />
            <Typography color={colors.textTertiary} style={styles.small}>
              {displayTime}
            </Typography>
          </View>
        </View>
        <MarkedText searched={highlightText} weight={weight} style={styles.text}>
          {subject}
        </MarkedText>
        <MarkedText
          searched={encryptedPreview ? undefined : highlightText}
          color={colors.textTertiary}
          style={styles.text}
        >
          {encryptedPreview ?? preview}
        </MarkedText>
      </Pressable>

      <Pressable
        {...ROW_PART}
        accessibilityRole="checkbox"
        accessibilityLabel={`Select message from ${sender.name || sender.address}`}
        aria-checked={isSelected}
        onPress={orClose(onAvatarPress)}
        style={styles.avatar}
      >
        <RowAvatar
          name={sender.name || sender.address}
          isDraft={isDraftsFolder}
          isEncrypted={isEncrypted}
          isSelected={isSelected}
        />
      </Pressable>
      <Pressable
        {...ROW_PART}
        accessibilityRole="button"
        accessibilityLabel={isStarred ? 'Remove message from starred' : 'Mark message as starred'}
        onPress={orClose(onStarPress)}
        style={styles.star}
      >
        <Star isStarred={isStarred} />
      </Pressable>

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
    </View>
  );
});

/** The same in nearly every row, so that a cell which takes another message keeps it. */
const Star = memo(function Star({ isStarred }: { isStarred: boolean }) {
  const { colors, isDark } = useTheme();
  const empty = isDark ? colors.iconSecondary : colors.iconInactive;
  return (
    <Glyph
      name={isStarred ? 'star-filled' : 'star'}
      size={STAR_SIZE}
      color={isStarred ? colors.iconStar : empty}
    />
  );
});

const SIDE = 16;
const STAR_SIZE = 28;
const TOUCH_SIZE = 44;
const TEXTS_LEFT = SIDE + AVATAR_SIZE + 12;

const styles = StyleSheet.create({
  message: { paddingLeft: TEXTS_LEFT, paddingRight: SIDE, paddingVertical: ROW_MARGIN },
  aboveChips: { paddingBottom: CHIP_MARGIN },
  topLine: { flexDirection: 'row', height: TOP_LINE, alignItems: 'center', justifyContent: 'space-between' },
  about: { flexDirection: 'row', alignItems: 'center', gap: 6, flexShrink: 1, maxWidth: '85%' },
  summary: { fontSize: 16, lineHeight: TOP_LINE, flexShrink: 1 },
  small: { fontSize: 13, lineHeight: 18 },
  unread: { width: 10, height: 10, borderRadius: 5 },
  state: { flexDirection: 'row', alignItems: 'center', gap: 4, marginLeft: 8, flexShrink: 0 },
  // Also for a message that says nothing.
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
  chips: {
    flexDirection: 'row',
    gap: 6,
    paddingLeft: TEXTS_LEFT,
    paddingRight: SIDE,
    paddingBottom: ROW_MARGIN,
  },
  attachments: { flex: 1 },
});
