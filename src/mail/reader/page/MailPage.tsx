import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { WebPage } from '@/platform/webPage';
import { Touchable } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { BODY_PLACEHOLDER_HEIGHT, BodyPlaceholder } from '../body/BodyPlaceholder';
import { useThreadPlaces } from '../conversation/useThreadPlaces';
import { useMailPage } from './useMailPage';

export interface MailPageProps {
  /** A whole document with the scripts of `buildEmailWebViewBridge`. */
  html: string;
  /** The page's name for screen readers. */
  title: string;
  minHeight: number;
  /** The height when this message was last open. */
  knownHeight?: number | null;
  /**
   * The fetched pictures of the message as data addresses, by attachment id. `holdImagePlace` has reserved their
   * places.
   */
  images?: ReadonlyMap<string, string>;
  /** The page stays invisible until its pictures are there. */
  isHiddenUntilComplete?: boolean;
  /** A placeholder covers the page, even if it has been drawn. */
  isHeldBack?: boolean;
  /** The page is complete and has this height. Called again after pictures that load later. */
  onReady?: (height: number) => void;
  /** The user has pressed a copy button of a system message. `target` names the text to copy. */
  onCopyTemplate?: (target: string) => void;
  /** `texts` are the texts that the user may have read as the link's target. */
  onLink: (url: string, texts: readonly string[]) => void;
}

/** Shows a part of a message at its full height; the screen around it scrolls. Give it a key of the message. */
export function MailPage(props: MailPageProps) {
  const { title, isHiddenUntilComplete = false, isHeldBack = false, onLink } = props;
  const { colors } = useTheme();
  const view = useRef<View>(null);
  const { showPlace, keepPlace } = useThreadPlaces();
  const { page, newest, painted, frame, ...handlers } = useMailPage({
    ...props,
    onPlace: (top) => view.current && showPlace(view.current, top),
    onGrown: (top, distance) => view.current && keepPlace(view.current, top, distance),
  });
  if (page.isGivenUp) return <HeavyMessageNotice onRetry={handlers.retry} />;

  const isCovered = !page.isPainted || isHeldBack;
  const isHidden = isHiddenUntilComplete && !page.wasComplete;
  return (
    <View
      ref={view}
      style={{ height: isCovered ? Math.max(page.height, BODY_PLACEHOLDER_HEIGHT) : page.height }}
    >
      {painted !== newest && (
        <WebPage key={painted.key} html={painted.html} title={title} onLink={onLink} style={styles.page} />
      )}
      <WebPage
        key={newest.key}
        ref={frame}
        html={newest.html}
        title={painted === newest ? title : `${title}, loading`}
        onMessage={handlers.handleMessage}
        onLink={onLink}
        onLoad={handlers.handleLoad}
        onLost={handlers.handleLost}
        style={[styles.page, (isHidden || painted !== newest) && styles.hidden]}
      />
      {isCovered && (
        <View style={[styles.cover, { backgroundColor: colors.bgSurface }]}>
          <BodyPlaceholder />
        </View>
      )}
    </View>
  );
}

function HeavyMessageNotice({ onRetry }: { onRetry: () => void }) {
  const { colors } = useTheme();
  return (
    <View accessibilityRole="alert" style={styles.notice}>
      <Typography color={colors.textSecondary}>This email is too heavy to display on this device.</Typography>
      <Touchable hitSlop={8} onPress={onRetry}>
        <Typography weight="600" color={colors.textLink}>
          Try again
        </Typography>
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { ...StyleSheet.absoluteFill },
  hidden: { opacity: 0 },
  cover: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  notice: { paddingVertical: 16, gap: 8, alignItems: 'flex-start' },
});
