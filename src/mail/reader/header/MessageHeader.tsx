/*
 * Draws the header of one message: the avatar, the sender's name, reply state and date, the action
 * buttons, and a line of recipients that can be pressed. Pressing that line flips `isOpen`, which
 * turns the chevron and makes `Unfolding` show `MessageDetails` below the row. `useMenuAnchor`
 * links the menu callback to the ellipsis button. While `isLoading` is set,
 * `MessageHeaderPlaceholder` stands in for all of this. The component is wrapped in `memo`, so it
 * skips a parent's render only if callbacks and arrays keep their identity.
 */
import { memo, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import type { Person } from '@/mail/records';
import { Glyph, ReplyStateIcons } from '@/ui/icons';
import type { MenuAnchor } from '@/ui/menu';
import { useMenuAnchor } from '@/ui/menu';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { HeaderAction } from './HeaderAction';
import { MessageAge } from './MessageAge';
import { MessageDetails } from './MessageDetails';
import { MessageHeaderPlaceholder } from './MessageHeaderPlaceholder';
import { getPersonName } from './recipientNames';
import { SenderAvatar } from './SenderAvatar';
import { Unfolding } from './Unfolding';

interface MessageHeaderProps {
  /**
   * An empty name shows as "Unknown" in the name row, but the avatar tries the address before it
   * uses that word.
   */
  from: Person;
  to: readonly Person[];
  /**
   * Goes only to the details. The folded line lists nobody but the people in `to`.
   */
  cc?: readonly Person[];
  bcc?: readonly Person[];
  date: string;
  answered?: boolean;
  forwarded?: boolean;
  onReply: () => void;
  /**
   * False removes the reply button; `onReply` must be passed all the same.
   */
  canReply?: boolean;
  /** Opens the menu of the whole screen. `onMessageMenuPress` replaces it. */
  onMenuPress?: (anchor?: MenuAnchor) => void;
  onMessageMenuPress?: (anchor?: MenuAnchor) => void;
  /**
   * Without this handler no star is drawn, so `isStarred` has no effect.
   */
  onStarPress?: () => void;
  /**
   * Without this handler the avatar is no checkbox and gets no check mark, whatever
   * `selectionState` says.
   */
  onAvatarPress?: () => void;
  isStarred?: boolean;
  /**
   * Replaces the whole header, open details included. Of the other props, only `hideActions` still
   * counts then.
   */
  isLoading?: boolean;
  showMenuButton?: boolean;
  /**
   * Takes precedence over `onStarPress`, `canReply` and `showMenuButton`: none of the three
   * buttons is drawn.
   */
  hideActions?: boolean;
  /** Null while no message of the thread is selected. */
  selectionState?: 'selected' | 'unselected' | null;
}

/**
 * Has the same duration and curve as `MOTION` in `Unfolding`, since CSS `ease` is the bezier 0.25,
 * 0.1, 0.25, 1. The chevron and the details therefore move in step; change both together.
 */
const TURNING = {
  transitionProperty: 'transform',
  transitionDuration: 300,
  transitionTimingFunction: 'ease',
} as const;

/**
 * Defaults are evaluated from left to right, so without any menu handler `onMessageMenuPress`
 * becomes this function too.
 */
const nothing = () => {};
/**
 * One shared array, so that a missing `cc` or `bcc` is the same object on each render. A literal
 * `[]` as the default would be a new one.
 */
const nobody: readonly Person[] = [];

/** The sender, the recipients and the date of a message, with its buttons. */
export const MessageHeader = memo(function MessageHeader({
  from,
  to,
  cc = nobody,
  bcc = nobody,
  date,
  answered,
  forwarded,
  onReply,
  canReply = true,
  onMenuPress = nothing,
  onMessageMenuPress = onMenuPress,
  onStarPress,
  onAvatarPress,
  isStarred = false,
  isLoading = false,
  showMenuButton = true,
  hideActions = false,
  selectionState = null,
}: MessageHeaderProps) {
  const { colors, isDark } = useTheme();
  const menu = useMenuAnchor(onMessageMenuPress);
  // Survives a period of loading, because this component stays mounted while the placeholder is
  // shown.
  const [isOpen, setOpen] = useState(false);
  // Must stay below the hooks. React needs the same hooks in the same order on each render, and
  // `isLoading` can change between two of them.
  if (isLoading) return <MessageHeaderPlaceholder hideActions={hideActions} />;

  // A person without a name appears by address. The text serves both as the visible line, cut off
  // at one row, and in full as the accessibility label.
  const recipients = to.map(getPersonName).join(', ');
  return (
    <View>
      <View style={styles.sender}>
        <View style={styles.avatar}>
          <SenderAvatar
            name={getPersonName(from) || 'Unknown'}
            isSelected={selectionState === 'selected'}
            onPress={onAvatarPress}
          />
        </View>
        <View style={styles.about}>
          <View style={styles.nameRow}>
            <View style={styles.name}>
              <Typography weight="600" numberOfLines={1} style={styles.shrinking}>
                {from.name || 'Unknown'}
              </Typography>
              <ReplyStateIcons answered={answered} forwarded={forwarded} />
              <Typography color={colors.textSecondary} numberOfLines={1} style={styles.date}>
                <MessageAge date={date} />
              </Typography>
            </View>
            {!hideActions && (
              <View style={styles.actions}>
                {onStarPress && (
                  <HeaderAction
                    icon={isStarred ? 'star-filled' : 'star'}
                    label={isStarred ? 'Unstar' : 'Star'}
                    size={isStarred ? 18 : 20}
                    color={isStarred ? colors.iconStar : undefined}
                    onPress={onStarPress}
                  />
                )}
                {canReply && <HeaderAction icon="reply" label="Reply" onPress={onReply} />}
                {showMenuButton && (
                  <HeaderAction
                    ref={menu.button}
                    icon="ellipsis"
                    label="Message actions"
                    onPress={menu.press}
                  />
                )}
              </View>
            )}
          </View>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={`to ${recipients}`}
            accessibilityHint="Shows all recipients and the time"
            aria-expanded={isOpen}
            onPress={() => setOpen(!isOpen)}
            style={styles.recipients}
          >
            <Typography color={colors.textSecondary} style={styles.small}>
              to
            </Typography>
            <Typography
              color={colors.textSecondary}
              numberOfLines={1}
              style={[styles.small, styles.shrinking]}
            >
              {recipients}
            </Typography>
            <Animated.View style={[TURNING, { transform: [{ rotate: isOpen ? '180deg' : '0deg' }] }]}>
              <Glyph
                name="chevron-down"
                size={14}
                color={isDark ? colors.staticWhite : colors.iconSecondary}
              />
            </Animated.View>
          </Pressable>
        </View>
      </View>
      <Unfolding isOpen={isOpen}>
        <MessageDetails from={from} to={to} cc={cc} bcc={bcc} date={date} />
      </Unfolding>
    </View>
  );
});

/**
 * The recipients' line is 20 high with 12 of padding on both sides, which gives 44 to touch. Its
 * margin of -12 and the gap of 4 move its top edge 8 into the name row, while its text starts 4
 * below that row. Touches on the name pass through because of `pointerEvents`, but the buttons,
 * raised by `zIndex`, still get theirs. The avatar's bottom padding of 12 equals that of the line,
 * which keeps the two centred on each other.
 */
const styles = StyleSheet.create({
  sender: { flexDirection: 'row', alignItems: 'center' },
  avatar: { paddingBottom: 12 },
  about: { flex: 1, minWidth: 0, marginLeft: 12, gap: 4 },
  /** Drawn above the recipients, whose touch area reaches into this row. */
  nameRow: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
    zIndex: 1,
    pointerEvents: 'box-none',
  },
  name: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 8, pointerEvents: 'none' },
  shrinking: { flexShrink: 1 },
  small: { fontSize: 15, lineHeight: 20 },
  /** Never shrinks: a long name is cut off instead. */
  date: { fontSize: 15, lineHeight: 20, flexShrink: 0 },
  actions: { flexDirection: 'row', gap: 2 },
  /** Padding makes the single line high enough for a finger. */
  recipients: { flexDirection: 'row', alignItems: 'center', gap: 4, paddingVertical: 12, marginTop: -12 },
});
