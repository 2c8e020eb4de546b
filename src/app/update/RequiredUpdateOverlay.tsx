/*
 * Draws a layer over the whole screen with one button, which starts the update. It has no
 * condition of its own, so whoever renders it decides when the application is blocked. The
 * progress comes from useInAppUpdate and is drawn by UpdateButton.
 */
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SafeLinearGradient } from '@/ui/controls';
import { Layer, useDialog } from '@/ui/layers';
import { Typography } from '@/ui/typography';
import { UpdateButton } from './UpdateButton';
import { useInAppUpdate } from './useInAppUpdate';

const GROUND = ['#1A3A3A', '#0B1F24', '#13463B'] as const;

/** Covers the application until the user installs the required update. It can't be closed. */
export function RequiredUpdateOverlay() {
  // The edges use the insets differently. At the bottom the larger value wins: an inset of 34
  // gives 34, and an inset of 0 gives 24. At the sides the inset is added to 24, so 10 gives 34.
  const insets = useSafeAreaInsets();
  const update = useInAppUpdate();
  // The empty handler is what keeps the overlay open: a request to close it arrives here and
  // changes nothing.
  const dialog = useDialog({ isActive: true, onRequestClose: () => {} });
  return (
    <Layer
      dialog={dialog}
      isCovered={false}
      isAboveDialogs
      role="alertdialog"
      aria-label="Update required"
      style={styles.layer}
    >
      <SafeLinearGradient
        colors={GROUND}
        style={[
          styles.ground,
          { paddingTop: insets.top, paddingBottom: Math.max(24, insets.bottom) },
          { paddingLeft: 24 + insets.left, paddingRight: 24 + insets.right },
        ]}
      >
        <View style={styles.texts}>
          <Typography
            accessibilityRole="header"
            variant="h1"
            weight="700"
            align="center"
            color="#FFFFFF"
            style={styles.title}
          >
            Update required
          </Typography>
          <Typography align="center" color="#FFFFFF" style={styles.text}>
            Please update Vorlix Mail to continue using it safely and smoothly
          </Typography>
        </View>
        <View style={styles.button}>
          <UpdateButton update={update} color="#000000" weight="600" onPress={update.startUpdate} />
        </View>
      </SafeLinearGradient>
    </Layer>
  );
}

/**
 * On Android elevation also affects which view is drawn on top, so it carries the same value as
 * zIndex.
 */
const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, zIndex: 9998, elevation: 9998 },
  ground: { flex: 1 },
  texts: { flex: 1, justifyContent: 'center', gap: 12 },
  title: { fontSize: 38, lineHeight: 46 },
  text: { fontSize: 19, lineHeight: 26 },
  button: { borderRadius: 12, backgroundColor: '#FFFFFF' },
});
