/*
 * Splits a full-page sheet into two parts: `PageSheet` wraps the bottom sheet itself, and
 * `SheetPage` draws the page inside it. `SheetPage` lays its header over the scrolling content,
 * and both share one scroll position. An optional footer lies over the end of that content, so its
 * measured height flows back through state into the content's bottom padding.
 */
import { type ReactNode, type Ref, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { EdgeBlur } from '../edgeFade';
import { GlassIconButton } from '../glass';
import {
  BOTTOM_SHEET_HEADER_CONTENT_TOP,
  BottomSheetComponent,
  type BottomSheetHandle,
  BottomSheetHeader,
  SheetScrollView,
} from '../sheets';
import { useTheme } from '../theme';

const DETENTS = [0.94];
/**
 * The header is an overlay and takes no space, so `SheetPage` pads its own scrolling content by
 * `BOTTOM_SHEET_HEADER_CONTENT_TOP`. Top padding on the sheet would add to that.
 */
const BELOW_HEADER = { paddingTop: 0 };
const FADE_ABOVE_FOOTER = 24;

interface PageSheetProps {
  ref?: Ref<BottomSheetHandle>;
  title: string;
  onDidPresent?: () => void;
  onDismiss?: () => void;
  /** A `SheetPage`. It is mounted anew each time the sheet opens. */
  children?: ReactNode;
}

/** A sheet nearly as high as the screen, which holds a whole page. */
export function PageSheet({ ref, title, onDidPresent, onDismiss, children }: PageSheetProps) {
  const { colors } = useTheme();
  return (
    <BottomSheetComponent
      ref={ref}
      accessibilityLabel={title}
      backgroundColor={colors.bgApp}
      contentStyle={BELOW_HEADER}
      detents={DETENTS}
      grabber={false}
      onDidPresent={onDidPresent}
      onDismiss={onDismiss}
    >
      {children}
    </BottomSheetComponent>
  );
}

interface SheetPageProps {
  title: string;
  onBack: () => void;
  backLabel?: string;
  right?: ReactNode;
  /** Stays at the bottom. The content fades out below it. */
  footer?: ReactNode;
  contentContainerStyle?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** The content of a `PageSheet`: a header, and the scrolling content below it. */
export function SheetPage({
  title,
  onBack,
  backLabel = 'Back',
  right,
  footer,
  contentContainerStyle,
  children,
}: SheetPageProps) {
  const { bottom } = useSafeAreaInsets();
  const { colors } = useTheme();
  // Has to be the same value for the header and the scroll view, because it is their only link.
  const scrollY = useSharedValue(0);
  // Zero until the footer's first layout. The measured height already includes the bottom inset,
  // so the content padding doesn't add it again: a footer of 90 gives 98, while without a footer
  // an inset of 34 gives 58. A height left from a removed footer is ignored.
  const [footerHeight, setFooterHeight] = useState(0);
  return (
    <>
      <BottomSheetHeader
        left={<GlassIconButton icon="back" accessibilityLabel={backLabel} onPress={onBack} />}
        placement="overlay"
        right={right}
        scrollY={scrollY}
        title={title}
      />
      <SheetScrollView
        alwaysBounceVertical={false}
        contentContainerStyle={[
          styles.content,
          { paddingBottom: footer ? footerHeight + 8 : bottom + 24 },
          contentContainerStyle,
        ]}
        keyboardDismissMode="on-drag"
        scrollY={scrollY}
        showsVerticalScrollIndicator={false}
      >
        {children}
      </SheetScrollView>
      {footer && (
        <View
          onLayout={({ nativeEvent }) => setFooterHeight(nativeEvent.layout.height)}
          style={[styles.footer, { paddingBottom: bottom + 16 }]}
        >
          <EdgeBlur edge="bottom" fallbackColor={colors.bgApp} style={styles.fade} />
          {footer}
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  content: { gap: 24, paddingHorizontal: 16, paddingTop: BOTTOM_SHEET_HEADER_CONTENT_TOP },
  footer: { position: 'absolute', left: 0, right: 0, bottom: 0, paddingHorizontal: 16, paddingTop: 16 },
  fade: { top: -FADE_ABOVE_FOOTER },
});
