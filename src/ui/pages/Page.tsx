import { useNavigation } from '@react-navigation/native';
import { createContext, type ReactNode, use, useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { KeyboardScrollView } from '@/platform/keyboardRoom';
import { getNavBarClearance, shieldTaps } from '@/ui/controls';
import { EdgeBlur } from '@/ui/edgeFade';
import { KEYBOARD_BOTTOM_OFFSET, KEYBOARD_DISMISS_MODE } from '@/ui/inputs/keyboard';
import { useTheme } from '@/ui/theme';
import { PullToRefresh } from './PullToRefresh';
import { SettingsGlassHeader } from './SettingsGlassHeader';
import { SubSettingsHeader } from './SubSettingsHeader';

const ABOVE_FOOTER = 24;
const FADE_ABOVE_FOOTER = 40;

/** What the page's footer covers of its content. */
const FooterRoom = createContext(0);

interface PageProps {
  title: string;
  /** Goes back in the navigator unless given. */
  onBack?: () => void;
  /** "large" for the first page of a section. */
  headerVariant?: 'sub' | 'large';
  headerRight?: ReactNode;
  headerRightWidth?: number;
  /** Of a page that leads through several; each begins at its top. */
  step?: string;
  /** False for a page with a list of its own: `usePageInsets` has the room that it keeps. */
  scrollable?: boolean;
  refreshing?: boolean;
  onRefresh?: () => void;
  /** Stays at the bottom, and the content fades out under it. */
  footer?: ReactNode;
  /** How far up the content fades out; by the footer's own height unless given. */
  fadeHeight?: number;
  contentContainerStyle?: StyleProp<ViewStyle>;
  /** Kept between a focused field and the keyboard: more where a button right below belongs to the field. */
  keyboardOffset?: number;
  testID?: string;
  children?: ReactNode;
}

/** The frame of every page of settings: its header, and what scrolls below. */
export function Page({
  title,
  onBack,
  headerVariant = 'sub',
  headerRight,
  headerRightWidth,
  step,
  scrollable = true,
  footer,
  fadeHeight,
  testID,
  children,
  ...content
}: PageProps) {
  const navigation = useNavigation();
  const insets = useSafeAreaInsets();
  const { colors } = useTheme();
  const [footerHeight, setFooterHeight] = useState(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the page and each step of it lie where the way to them was pressed
  useEffect(shieldTaps, [title]);
  const goBack = () => {
    // The page below, or the step before, has its own "Back" in the same place.
    shieldTaps();
    if (onBack) onBack();
    else if (navigation.canGoBack()) navigation.goBack();
  };
  return (
    <View style={[styles.page, { backgroundColor: colors.bgApp }]} testID={testID}>
      {headerVariant === 'large' ? (
        <SettingsGlassHeader topInset={insets.top} title={title} onBack={goBack} />
      ) : (
        <SubSettingsHeader title={title} onBack={goBack} right={headerRight} rightWidth={headerRightWidth} />
      )}
      <FooterRoom value={footer ? footerHeight : 0}>
        {scrollable ? (
          <PageScroll key={step} {...content}>
            {children}
          </PageScroll>
        ) : (
          children
        )}
      </FooterRoom>
      {footer && (
        <PageFooter
          fadeHeight={fadeHeight ?? footerHeight + FADE_ABOVE_FOOTER}
          onHeightChange={setFooterHeight}
        >
          {footer}
        </PageFooter>
      )}
    </View>
  );
}

/** The room around a page's content, and between its groups. */
export function usePageInsets() {
  const { bottom } = useSafeAreaInsets();
  const footerRoom = use(FooterRoom);
  return {
    paddingHorizontal: 16,
    paddingTop: 16,
    paddingBottom: footerRoom > 0 ? footerRoom + ABOVE_FOOTER : 32 + getNavBarClearance(bottom),
    gap: 24,
  };
}

function PageScroll({
  refreshing = false,
  onRefresh,
  contentContainerStyle,
  keyboardOffset = KEYBOARD_BOTTOM_OFFSET,
  children,
}: Pick<PageProps, 'refreshing' | 'onRefresh' | 'contentContainerStyle' | 'keyboardOffset' | 'children'>) {
  const insets = usePageInsets();
  return (
    <KeyboardScrollView
      alwaysBounceVertical={onRefresh !== undefined}
      bottomOffset={keyboardOffset}
      contentContainerStyle={[insets, contentContainerStyle]}
      keyboardDismissMode={KEYBOARD_DISMISS_MODE}
      keyboardShouldPersistTaps="handled"
      refreshControl={onRefresh && <PullToRefresh refreshing={refreshing} onRefresh={onRefresh} />}
      showsVerticalScrollIndicator={false}
      style={styles.scroll}
    >
      {children}
    </KeyboardScrollView>
  );
}

interface PageFooterProps {
  fadeHeight: number;
  onHeightChange: (height: number) => void;
  children: ReactNode;
}

function PageFooter({ fadeHeight, onHeightChange, children }: PageFooterProps) {
  const { bottom } = useSafeAreaInsets();
  const { colors } = useTheme();
  const paddingBottom = Math.max(bottom, 16) + getNavBarClearance(bottom);
  return (
    <>
      <View style={[styles.fade, { height: fadeHeight }]}>
        <EdgeBlur edge="bottom" fallbackColor={colors.bgApp} />
      </View>
      <View
        onLayout={({ nativeEvent }) => onHeightChange(nativeEvent.layout.height)}
        style={[styles.footer, { paddingBottom }]}
      >
        {children}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  scroll: { flex: 1 },
  fade: { position: 'absolute', left: 0, right: 0, bottom: 0, pointerEvents: 'none' },
  footer: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    gap: 8,
    paddingHorizontal: 16,
    paddingTop: 8,
    pointerEvents: 'box-none',
  },
});
