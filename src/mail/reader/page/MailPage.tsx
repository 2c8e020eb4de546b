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
  /** A whole document that carries the scripts of `buildEmailWebViewBridge`. */
  html: string;
  /** What a screen reader calls the page. */
  title: string;
  minHeight: number;
  /** From the last time that this letter was open. */
  knownHeight?: number | null;
  /** Data addresses of pictures that were fetched for the letter, by attachment id. `holdImagePlace` holds their places. */
  images?: ReadonlyMap<string, string>;
  /** Nothing of the page is seen before its pictures are there. */
  isHiddenUntilComplete?: boolean;
  /** Nothing of the page is seen yet, whatever it has drawn. */
  isHeldBack?: boolean;
  /** The page is complete, so high; again when a picture has taken its place. */
  onReady?: (height: number) => void;
  /** A button of a system letter asks for this text of the letter. */
  onCopyTemplate?: (target: string) => void;
  /** With the texts for which somebody may have taken the pressed link. */
  onLink: (url: string, texts: readonly string[]) => void;
}

/** A part of a letter, as high as its content: whoever shows it scrolls. Another letter wants another key. */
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
  if (page.isGivenUp) return <HeavyLetterNotice onRetry={handlers.retry} />;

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

function HeavyLetterNotice({ onRetry }: { onRetry: () => void }) {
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
