/*
 * Lays a toolbar over the lower end of the reader and picks the actions that fit the message's
 * state. `ReaderTabBar` sets the distance from the screen's edge and a blurred band behind the
 * buttons, then shows `Placeholder` while loading and `Actions` afterwards. `Actions` holds no
 * state of its own: it turns the props into `ReaderAction` objects, whose presses go straight to
 * the handlers of the parent. The component is memoized, so handlers or a pill created anew on
 * each render of the parent make it render again.
 */
import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Skeleton } from '@/ui/controls';
import { EdgeBlur } from '@/ui/edgeFade';
import { EDGE_BLUR_INTENSITY, EDGE_BLUR_START_OFFSET } from '@/ui/glass';
import { useContentWidth } from '@/ui/hooks';
import { useTheme } from '@/ui/theme';
import { GlassActionButton, GlassActionGroup, type ReaderAction } from './GlassActions';
import { getReaderTabBarNavMetrics } from './navMetrics';

/** In a narrower window, such as a magnified page, the reply button and the attachments are shown without text. */
export const ROOM_FOR_LABEL = 340;

interface ReaderTabBarProps {
  onReplyPress: () => void;
  onReplyAllPress: () => void;
  onForwardPress: () => void;
  onStarPress: () => void;
  onTrashPress: () => void;
  onJunkPress: () => void;
  /**
   * While `hasThreadSelection` is set, the four selection handlers take the place of the plain
   * ones. Reply and forward have no counterpart, as the bar doesn't offer them then.
   */
  onSelectionUnreadPress: () => void;
  onSelectionStarPress: () => void;
  onSelectionJunkPress: () => void;
  onSelectionTrashPress: () => void;
  /** The reply button answers all. */
  showReplyAll?: boolean;
  /**
   * Counts as true when left out. False removes both Reply and Forward.
   */
  canReplyOrForward?: boolean;
  /**
   * The values 'v2v' and 'password' hide Forward. Reply stays.
   */
  encryptionType?: string | null;
  isLoading: boolean;
  isStarred?: boolean;
  /** The message lies in Trash, so the bin deletes it forever. */
  isInTrash?: boolean;
  /** The user has selected messages of the thread, and the bar acts on these. */
  hasThreadSelection?: boolean;
  /** The sender pretends to be the service, so the message can only be moved to Junk. */
  restrictToJunk?: boolean;
  /** Shown between the actions. The reply button shrinks to make room for it. */
  attachmentsPill?: ReactNode;
}

/** The actions on the open message, floating above its end. */
export const ReaderTabBar = memo(function ReaderTabBar(props: ReaderTabBarProps) {
  const { colors } = useTheme();
  // The bar is padded by both numbers, the blur grows by `clearance` alone. An inset of 40 gives a
  // clearance of 20 and a gap of 17, so the buttons end 37 above the screen's edge and the band is
  // 104 + 20 = 124 high.
  const { clearance, gap } = getReaderTabBarNavMetrics(useSafeAreaInsets().bottom);
  return (
    <View style={styles.place}>
      <EdgeBlur
        edge="bottom"
        fallbackColor={colors.bgApp}
        intensity={EDGE_BLUR_INTENSITY}
        startOffset={EDGE_BLUR_START_OFFSET}
        style={{ top: 'auto', height: BAND_HEIGHT + clearance }}
      />
      <View accessibilityRole="toolbar" style={[styles.bar, { paddingBottom: clearance + gap }]}>
        {props.isLoading ? <Placeholder /> : <Actions {...props} />}
      </View>
    </View>
  );
});

/**
 * Tests the states in order of precedence: a selection first, then the restriction to Junk, then
 * the ordinary bar. A selection therefore replaces the single Junk button, too.
 */
function Actions(props: ReaderTabBarProps) {
  const { colors } = useTheme();
  // A width of exactly 340 still has room for the label.
  const isNarrow = useContentWidth() < ROOM_FOR_LABEL;
  const { isInTrash = false, isStarred = false, attachmentsPill } = props;
  // Only the label changes. The handler is the same in both cases, so the parent has to tell
  // moving from deleting.
  const bin = isInTrash ? 'Delete' : 'Trash';

  if (props.hasThreadSelection) {
    return (
      <>
        <GlassActionGroup
          actions={[
            { label: 'Mark as unread', icon: 'envelope-unread', onPress: props.onSelectionUnreadPress },
            { label: 'Star', icon: 'star', onPress: props.onSelectionStarPress },
          ]}
        />
        <View style={styles.group}>
          <GlassActionButton
            action={{ label: 'Junk', icon: 'bin-cross', onPress: props.onSelectionJunkPress }}
          />
          <GlassActionButton action={{ label: bin, icon: 'bin', onPress: props.onSelectionTrashPress }} />
        </View>
      </>
    );
  }
  // The lone button stands at the left, since `space-between` puts a single child at the start.
  if (props.restrictToJunk) {
    return (
      <GlassActionButton
        action={{ label: 'Junk', icon: 'bin-cross', onPress: props.onJunkPress }}
        widePadding={18}
      />
    );
  }

  // Label, icon and handler are chosen together, so the button can't announce one kind of reply
  // and send another.
  const reply: ReaderAction = props.showReplyAll
    ? { label: 'Reply all', icon: 'reply-all', onPress: props.onReplyAllPress }
    : { label: 'Reply', icon: 'reply', onPress: props.onReplyPress };
  const isSealed = props.encryptionType === 'v2v' || props.encryptionType === 'password';
  // The left group is rendered even when it is empty. Without it, `space-between` would move the
  // bin and the star to the left edge. The reply button loses its text as soon as there is a pill,
  // however wide the window is.
  return (
    <>
      <View style={styles.group}>
        {(props.canReplyOrForward ?? true) && (
          <>
            <GlassActionButton action={reply} widePadding={attachmentsPill || isNarrow ? undefined : 12} />
            {!isSealed && (
              <GlassActionButton
                action={{ label: 'Forward', icon: 'forward', onPress: props.onForwardPress }}
              />
            )}
          </>
        )}
      </View>
      {attachmentsPill}
      <View style={styles.group}>
        <GlassActionButton action={{ label: bin, icon: 'bin', onPress: props.onTrashPress }} />
        <GlassActionButton
          action={
            isStarred
              ? {
                  label: 'Unstar',
                  icon: 'star-filled',
                  color: colors.iconStar,
                  onPress: props.onStarPress,
                }
              : { label: 'Star', icon: 'star', onPress: props.onStarPress }
          }
        />
      </View>
    </>
  );
}

/**
 * The right half is as wide as the bin and the star that follow, 48 + 10 + 48 = 106, so that side
 * doesn't jump when loading ends.
 */
function Placeholder() {
  return (
    <>
      <View style={styles.pendingLeft}>
        <Skeleton loading width={36} height={36} style={styles.pendingSmall} />
        <Skeleton loading width={36} height={36} style={styles.pendingSmall} />
      </View>
      <View style={styles.group}>
        <Skeleton loading width={48} height={48} style={styles.pendingRound} />
        <Skeleton loading width={48} height={48} style={styles.pendingRound} />
      </View>
    </>
  );
}

/**
 * Taller than the bar, so the blur begins above the buttons. Without a navigation bar, the bar
 * takes 4 + 48 + 24 = 76, which leaves 28 of the band above it.
 */
const BAND_HEIGHT = 104;

const styles = StyleSheet.create({
  place: { position: 'absolute', left: 0, right: 0, bottom: 0, pointerEvents: 'box-none' },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
    paddingTop: 4,
    pointerEvents: 'box-none',
  },
  group: { flexDirection: 'row', gap: 10, flexShrink: 1, pointerEvents: 'box-none' },
  pendingLeft: { width: 112, height: 48, flexDirection: 'row', alignItems: 'center', gap: 12 },
  pendingSmall: { borderRadius: 18 },
  pendingRound: { borderRadius: 24 },
});
