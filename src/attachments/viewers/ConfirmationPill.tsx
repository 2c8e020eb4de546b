/*
 * Shows a short text on a glass pill and asks the caller to remove it when a timer ends. The
 * caller owns `text`; the component keeps a copy of the last words, so that the pill isn't empty
 * while it disappears.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStableCallback } from '@/ui/hooks';
import { Typography } from '@/ui/typography';
import { GlassSurface } from '../GlassSurface';
import { viewerTexts } from './ViewerChrome';

const SHOWN_MS = 1600;

/** Shows for a moment what an action has achieved. A new text is shown for the whole time again. */
export function ConfirmationPill({ text, onGone }: { text: string | undefined; onGone: () => void }) {
  const bottom = useSafeAreaInsets().bottom + 84;
  const end = useStableCallback(onGone);
  /** Kept while the pill fades out. */
  const [words, setWords] = useState('');
  // Set while rendering, so the new text doesn't first appear with the old words. The comparison
  // stops this from repeating, and an empty text leaves the words alone.
  if (text && text !== words) setWords(text);
  useEffect(() => {
    if (!text) return;
    // Only reports the end. The pill hides once the caller clears `text`.
    const timer = setTimeout(end, SHOWN_MS);
    // A changed text or an unmount stops the old timer, which would otherwise cut the new text
    // short.
    return () => clearTimeout(timer);
  }, [text, end]);
  return (
    <View accessibilityLiveRegion="polite" style={[styles.place, { bottom }]}>
      <GlassSurface cornerRadius={20} forceColorScheme="dark" isVisible={!!text} style={styles.pill}>
        <Typography weight="600" style={viewerTexts.strong}>
          {words}
        </Typography>
      </GlassSurface>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', left: 0, right: 0, alignItems: 'center', pointerEvents: 'none' },
  pill: { paddingHorizontal: 16, paddingVertical: 9 },
});
