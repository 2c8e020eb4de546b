import { useFocusEffect, useNavigation } from '@react-navigation/native';
import { createContext, type ReactNode, use, useCallback, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { KeyboardScrollView } from '@/platform/keyboardRoom';
import { getNavBarClearance, shieldTaps } from '../controls';
import { EdgeBlur } from '../edgeFade';
import { KEYBOARD_BOTTOM_OFFSET, KEYBOARD_DISMISS_MODE } from '../inputs/keyboard';
import { useTheme } from '../theme';
import { PullToRefresh } from './PullToRefresh';
import { SettingsGlassHeader } from './SettingsGlassHeader';
import { SubSettingsHeader } from './SubSettingsHeader';

const ABOVE_FOOTER = 24;
const FADE_ABOVE_FOOTER = 40;

/** The height of the footer, which covers the end of the content. */
const FooterRoom = createContext(0);

interface PageProps {
  title: string;
  /** By default it goes back in the navigator. */
  onBack?: () => void;
  /** "large" for the first page of a section. */
  headerVariant?: 'sub' | 'large';
  headerRight?: ReactNode;
  headerRightWidth?: number;
  /** Names the current step of a page that has several. Each step begins at the top of the page. */
  step?: string;
  /** False for a page that has its own list, which takes its padding from `usePageInsets`. */
  scrollable?: boolean;
  refreshing?: boolean;
  onRefresh?: () => void;
  /** Stays at the bottom. The content fades out below it. */
  footer?: ReactNode;
  /** The height of the area in which the content fades out. By default the height of the footer. */
  fadeHeight?: number;
  contentContainerStyle?: StyleProp<ViewStyle>;
  /** The space between a focused field and the keyboard. Larger if a button right below belongs to the field. */
  keyboardOffset?: number;
  testID?: string;
  children?: ReactNode;
}

/** The frame of every settings page: its header, and the scrolling content below it. */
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
  // A page appears under the finger that opened it, or that closed the page above it, and so does each of its steps.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useFocusEffect(useCallback(() => shieldTaps(), [title]));
  const goBack = () => {
    // The previous page or step has its "Back" button in the same place.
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

/** The padding around a page's content, and the space between its groups. */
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
