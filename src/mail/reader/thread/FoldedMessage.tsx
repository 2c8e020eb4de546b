/*
 * Draws a thread's message as a compact row with sender, age and preview. The data comes from the
 * list row, and the loaded message, if there is one, fills gaps in it. What a press does is
 * decided outside: `press` and `selection` are handed in, and the row adapts its marks and its
 * spoken state to them. While messages are being selected, the star, the paperclip and the unread
 * dot give way.
 */
import { Pressable, type PressableProps, StyleSheet, View } from 'react-native';
import { getMailboxName, isMailboxType } from '@/mail/folders/folderModel';
import { getSenderName } from '@/mail/people/people';
import type { FullMessage } from '@/mail/records';
import { useAppSelector } from '@/store/hooks';
import { Glyph, ReplyStateIcons } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { HeaderAction } from '../header/HeaderAction';
import { MessageAge } from '../header/MessageAge';
import { SenderAvatar } from '../header/SenderAvatar';
import type { ThreadRow, ThreadRowHandlers } from './types';
import { useRowPreview } from './useRowPreview';
import type { ThreadSelection } from './useThreadSelection';

/**
 * The folded row and the header of the unfolded message both spread these handlers, so one object
 * from the card serves both forms.
 */
export type CardPress = Pick<PressableProps, 'onPress' | 'onPressIn' | 'onLongPress'>;

interface FoldedMessageProps extends Pick<ThreadRowHandlers, 'onStarPress'> {
  row: ThreadRow;
  /** The whole message, if it has been loaded. */
  full: FullMessage | undefined;
  press: CardPress;
  selection: ThreadSelection;
}

/**
 * The folded message: its sender and how it begins. The star and the avatar lie beside the row's button, not inside it,
 * as in the lists.
 */
export function FoldedMessage({ row, full, press, selection, onStarPress }: FoldedMessageProps) {
  const { colors } = useTheme();
  const preview = useRowPreview(row);
  const { from, flagged = false } = row;
  // During a selection a press selects the message and doesn't unfold it. That is why
  // `aria-expanded` is left out then, and why the top line gives up the space kept for the marks.
  const { isSelecting, isSelected, toggle } = selection;
  // A row without a sender, or one whose name comes out empty, is shown as "Unknown".
  const name = getSenderName(from ?? {}) || 'Unknown';
  // Undefined when the store holds no mailbox with this id. The folder label below therefore tests
  // `folder` as well.
  const folder = useAppSelector(({ mailbox }) => mailbox.data.find(({ id }) => id === row.mailbox));
  // Dims the whole row and puts the folder's name before the preview, as such a message still
  // appears among the others of its thread.
  const isThrownAway = isMailboxType(folder, 'trash') || isMailboxType(folder, 'junk');

  // Either source is enough: a loaded message can add the paperclip to a row that lacks the flag,
  // but can't take it away. A message not yet loaded counts as having no attachments.
  const hasAttachments = row.hasAttachments || (full?.attachments?.length ?? 0) > 0;
  // The avatar and the marks come after the button and are positioned over it, so they get their
  // own presses. The top line's right padding keeps the text clear of the marks: 36 for the star
  // alone, and 28 more for the paperclip's 20 and the gap of 8.
  return (
    <View style={isThrownAway && styles.thrownAway}>
      <Pressable
        {...press}
        accessibilityRole="button"
        aria-expanded={isSelecting ? undefined : false}
        style={styles.message}
      >
        <View style={[styles.topLine, !isSelecting && { paddingRight: hasAttachments ? 64 : 36 }]}>
          <Typography weight="600" numberOfLines={1} style={styles.name}>
            {name}
          </Typography>
          <ReplyStateIcons
            answered={row.answered ?? full?.answered}
            forwarded={row.forwarded ?? full?.forwarded}
          />
          <Typography color={colors.textSecondary} numberOfLines={1} style={styles.date}>
            <MessageAge date={row.idate} />
          </Typography>
        </View>
        <Typography color={colors.textSecondary} numberOfLines={1} style={styles.small}>
          {folder && isThrownAway && (
            <Typography weight="600" color={colors.textSecondary} style={styles.small}>
              {`In ${getMailboxName(folder)}  `}
            </Typography>
          )}
          {preview}
        </Typography>
      </Pressable>
      <View style={styles.avatar}>
        <SenderAvatar name={name} isSelected={isSelected} onPress={toggle} />
      </View>
      {!isSelecting && (
        <View style={styles.marks}>
          {hasAttachments && (
            <View accessible accessibilityRole="image" accessibilityLabel="Has attachments">
              <Glyph name="paperclip" size={20} color={colors.iconSecondary} />
            </View>
          )}
          <HeaderAction
            icon={flagged ? 'star-filled' : 'star'}
            label={flagged ? 'Unstar' : 'Star'}
            color={flagged ? colors.iconStar : undefined}
            onPress={() => onStarPress(row)}
          />
        </View>
      )}
      {!row.seen && !isSelecting && (
        <View
          accessible
          accessibilityRole="image"
          accessibilityLabel="Unread"
          style={[styles.unread, { backgroundColor: colors.staticNeon }]}
        />
      )}
    </View>
  );
}

/**
 * The avatar's position and the text's padding both build on this. The text starts at 16 + 48 + 12
 * = 76, and the row is at least 48 + 2 * 16 = 80 high. The unread dot, 8 high from 36 down, has
 * its centre at 40, the middle of such a row.
 */
const INSET = 16;

const styles = StyleSheet.create({
  message: {
    padding: INSET,
    paddingLeft: INSET + 48 + 12,
    minHeight: 48 + 2 * INSET,
    justifyContent: 'center',
    gap: 4,
  },
  topLine: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1 },
  thrownAway: { opacity: 0.6 },
  small: { fontSize: 15, lineHeight: 20 },
  date: { fontSize: 15, lineHeight: 20, flexShrink: 0 },
  avatar: { position: 'absolute', left: INSET, top: INSET },
  marks: {
    position: 'absolute',
    right: INSET,
    top: INSET,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  unread: { position: 'absolute', left: 4, top: 36, width: 8, height: 8, borderRadius: 4 },
});
