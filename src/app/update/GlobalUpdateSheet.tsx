/*
 * Shows a recommended update in a bottom sheet that follows the update modal in the store. An
 * effect turns isOpen into present and dismiss calls on the sheet's handle. Closing runs the other
 * way: "Not now" merely dismisses the sheet, and onDismiss then counts the dismissal and sets
 * isOpen to false. The content runs the update itself through useInAppUpdate.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { SafeLinearGradient, Touchable } from '@/ui/controls';
import { useHaptics } from '@/ui/hooks';
import { AS_HIGH_AS_CONTENT, BottomSheetComponent, type BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { uiActions } from '@/ui/uiSlice';
import { recordRecommendedUpdateDismissal } from './dismissals';
import { UpdateButton } from './UpdateButton';
import { useInAppUpdate } from './useInAppUpdate';

const CONTENT_STYLE = { paddingTop: 0 };
/**
 * The gradient runs from left to right, since start and end differ only in x.
 */
const BUTTON_COLORS = ['#000000', '#22C55E'] as const;

/** Invites the user to install a newer version. Each closing counts as one dismissal, however the user closes it. */
export function GlobalUpdateSheet() {
  const dispatch = useAppDispatch();
  const { isOpen, type, latestVersion } = useAppSelector((state) => state.ui.modals.update);
  const sheet = useRef<BottomSheetHandle>(null);
  const isRecommended = type === 'recommended';
  // The sheet has no prop for being open, so its handle is called after rendering. React attaches
  // refs before it runs effects, so a sheet that is first rendered with isOpen already true can be
  // presented at once. For other types the ref is null and the call is skipped.
  useEffect(() => {
    if (isRecommended && isOpen) void sheet.current?.present();
    else void sheet.current?.dismiss();
  }, [isRecommended, isOpen]);

  // Stands below the hooks because React needs the same hooks in each render. For a type other
  // than 'recommended' no sheet is mounted, so nothing here can record a dismissal.
  if (!isRecommended) return null;
  return (
    <BottomSheetComponent
      ref={sheet}
      detents={AS_HIGH_AS_CONTENT}
      contentStyle={CONTENT_STYLE}
      accessibilityLabel="New version available"
      onDismiss={() => {
        // Without a version there is nothing to count against, so the sheet closes and no
        // dismissal is recorded.
        if (latestVersion) recordRecommendedUpdateDismissal(latestVersion);
        // Brings the store into line with a sheet that the user has closed. If isOpen stayed true,
        // the next request to open it would change no dependency of the effect, and the sheet
        // would stay hidden.
        dispatch(uiActions.updateModal({ isOpen: false }));
      }}
    >
      <RecommendedUpdateBottomSheet onClose={() => void sheet.current?.dismiss()} />
    </BottomSheetComponent>
  );
}

function RecommendedUpdateBottomSheet({ onClose }: { onClose: () => void }) {
  const { colors } = useTheme();
  const { triggerLight } = useHaptics();
  const update = useInAppUpdate();
  // Gives no result to wait for: progress and failure come back through update.status, which
  // UpdateButton draws. While the update is busy, "Not now" is disabled as well.
  const start = () => {
    triggerLight();
    update.startUpdate();
  };
  return (
    <View style={styles.content}>
      <Typography aria-hidden align="center" style={styles.glyph}>
        🛠
      </Typography>
      <Typography
        accessibilityRole="header"
        variant="h2"
        font="secondary"
        weight="700"
        align="center"
        style={styles.title}
      >
        New version available
      </Typography>
      <Typography align="center" color={colors.textSecondary} style={styles.text}>
        We've added new features and improvements. Update now to enjoy the latest experience, or continue
        using your current version.
      </Typography>
      <SafeLinearGradient
        colors={BUTTON_COLORS}
        start={{ x: 0, y: 0 }}
        end={{ x: 1, y: 0 }}
        style={styles.button}
      >
        <UpdateButton update={update} color={colors.staticWhite} weight="500" onPress={start} />
      </SafeLinearGradient>
      <Touchable disabled={update.isBusy} onPress={onClose} style={styles.later}>
        <Typography align="center" color={colors.textTertiary} style={styles.text}>
          Not now
        </Typography>
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({
  content: { alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingTop: 32, paddingBottom: 16 },
  glyph: { fontSize: 72, lineHeight: 90 },
  title: { fontSize: 30, lineHeight: 36 },
  text: { fontSize: 17, lineHeight: 22 },
  button: { width: '100%', borderRadius: 12, marginTop: 12 },
  later: { alignSelf: 'stretch', minHeight: 44, justifyContent: 'center' },
});
