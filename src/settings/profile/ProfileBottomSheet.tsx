/*
 * Puts the profile content into a bottom sheet with a header laid over it. The scroll value is
 * created here and handed both to the header and to the scrolling content, so the two share one
 * offset without a render for each change. The header's button and the content's actions close the
 * sheet through the same function.
 */
import { StyleSheet } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { GlassIconButton } from '@/ui/glass';
import { BottomSheetComponent, BottomSheetHeader, dismissSheet, SheetName } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { ProfileContent, type ProfileContentProps } from './ProfileContent';

/**
 * Kept outside the component so that each render passes the same array.
 */
const DETENTS = [0.94];

/**
 * Works by the sheet's name, so it needs no ref or state of the component; nothing waits for its
 * result.
 */
const close = () => void dismissSheet(SheetName.Profile);

type ProfileBottomSheetProps = Pick<ProfileContentProps, 'navigation' | 'onSettingsPress'>;

/** "Your profile". The main screen renders it once; others open it by its name. */
export function ProfileBottomSheet(props: ProfileBottomSheetProps) {
  const { colors, isDark } = useTheme();
  const scrollY = useSharedValue(0);
  return (
    <BottomSheetComponent
      name={SheetName.Profile}
      detents={DETENTS}
      grabber={false}
      accessibilityLabel="Your profile"
      backgroundColor={isDark ? colors.bgApp : colors.bgSurfaceHovered}
      contentStyle={styles.content}
      overlayHeader={
        <BottomSheetHeader
          placement="overlay"
          topInset={4}
          title="Your profile"
          titleStyle={styles.title}
          scrollY={scrollY}
          right={<GlassIconButton icon="close" accessibilityLabel="Close profile" onPress={close} />}
        />
      }
    >
      <ProfileContent {...props} onClose={close} scrollY={scrollY} />
    </BottomSheetComponent>
  );
}

/**
 * The sheet adds no top padding, because ProfileContent pads its own scroll content to start below
 * the header.
 */
const styles = StyleSheet.create({
  content: { paddingTop: 0 },
  title: { fontSize: 22, lineHeight: 28 },
});
