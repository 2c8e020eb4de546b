import BottomSheet, { type BottomSheetBackdropProps, BottomSheetView } from '@gorhom/bottom-sheet';
import {
  type ReactNode,
  type Ref,
  useCallback,
  useEffect,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { ScrollView } from 'react-native-gesture-handler';
import Animated, { Easing, Extrapolation, interpolate, useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { keepRoomBelowCaret } from '@/platform/keyboardFocus';
import { Layer, useDialog, useIsCovered } from '../layers';
import { useTheme } from '../theme';
import { FieldWatcher } from './FieldWatcher';

type Detent = number | 'auto';

/** The detent of a sheet that is as high as its content. */
export const AS_HIGH_AS_CONTENT = ['auto'] as const;

export interface SheetFrameHandle {
  moveTo: (index: number) => void;
  /** Closes the sheet with an animation and then calls `onGone`. */
  hide: () => void;
}

export interface SheetLook {
  detents: readonly Detent[];
  backgroundColor?: string;
  cornerRadius?: number;
  /** The largest width of the sheet. In wider windows it is centred. */
  maxContentWidth?: number;
  grabber?: boolean;
  grabberOptions?: { topMargin?: number; color?: string; width?: number; height?: number };
  /** Whether the user can close it by dragging, by a touch outside or by the back button. */
  dismissible?: boolean;
  draggable?: boolean;
  scrollable?: boolean;
  header?: ReactNode;
  headerStyle?: StyleProp<ViewStyle>;
  overlayHeader?: ReactNode;
  footer?: ReactNode;
  footerStyle?: StyleProp<ViewStyle>;
  contentStyle?: StyleProp<ViewStyle>;
  /** With "never" a sheet that is as high as its content reaches below the phone's navigation bar. */
  insetAdjustment?: 'automatic' | 'never';
  accessibilityLabel?: string;
  children?: ReactNode;
  /** With `scrollingExpandsSheet` scrolling the content first raises the sheet to its full height. */
  scrollableOptions?: { scrollingExpandsSheet?: boolean };
  /** Only for native sheets. */
  footerOptions?: { keyboardOffset?: number };
  presentation?: string;
}

interface SheetFrameProps extends SheetLook {
  ref: Ref<SheetFrameHandle>;
  initialIndex: number;
  onDetent: (index: number) => void;
  onRequestClose: () => void;
  onGone: () => void;
}

const RISE = { duration: 280, easing: Easing.out(Easing.poly(4)) };
const SINK = { duration: 200, easing: Easing.out(Easing.quad) };
const LONGEST_SINKING_MS = 700;
const TOP_PADDING = 16;
const GRIP_HEIGHT = 24;
/** The smallest space above a sheet. */
const TOP_GAP = 8;
/** The space for the rest of a focused field and its error message. */
const ROOM_BELOW_CARET = 60;
/**
 * In windows lower than this a sheet with a single detent takes a larger part of the height. Otherwise its last button
 * would be cut off.
 */
const USUAL_HEIGHT = 840;

export function SheetFrame({
  ref,
  initialIndex,
  detents,
  backgroundColor,
  cornerRadius = 28,
  maxContentWidth,
  grabber = true,
  grabberOptions,
  dismissible = true,
  draggable = true,
  scrollable = true,
  scrollableOptions,
  header,
  headerStyle,
  overlayHeader,
  footer,
  footerStyle,
  contentStyle,
  insetAdjustment,
  accessibilityLabel,
  children,
  onDetent,
  onRequestClose,
  onGone,
}: SheetFrameProps) {
  const { colors } = useTheme();
  const window = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const isCovered = useIsCovered();
  const requestClose = () => dismissible && onRequestClose();
  const [isComing, setComing] = useState(true);
  const dialog = useDialog({ isActive: !isCovered, isComing, onRequestClose: requestClose });

  const sheet = useRef<BottomSheet>(null);
  const hasRisen = useRef(false);
  const sinking = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(sinking.current), []);
  useImperativeHandle(ref, () => ({
    moveTo: (index) => sheet.current?.snapToIndex(index),
    hide: () => {
      if (!hasRisen.current) return onGone();
      sheet.current?.forceClose(SINK);
      // If the user catches the sheet while it closes, the library doesn't report the end.
      clearTimeout(sinking.current);
      sinking.current = setTimeout(onGone, LONGEST_SINKING_MS);
    },
  }));

  const highest = window.height - insets.top - TOP_GAP;
  const wholeHeight = detents.length > 1 ? window.height : Math.max(window.height, USUAL_HEIGHT);
  const heights = detents
    .filter((detent) => detent !== 'auto')
    .map((detent) => Math.min(highest, Math.round(detent * wholeHeight)));
  const isAuto = heights.length < detents.length;
  // Dragging the content scrolls it. The user moves the sheet by its top.
  const isMovedAtTop = heights.length > 1 && scrollable && !scrollableOptions?.scrollingExpandsSheet;
  const [index, setIndex] = useState(initialIndex);
  const hiddenHeight = isAuto ? 0 : heights.at(-1)! - (heights[index] ?? heights.at(-1)!);

  const renderBackdrop = useCallback(
    (props: BottomSheetBackdropProps) => <Backdrop {...props} color={colors.overlayBackdrop} />,
    [colors.overlayBackdrop],
  );

  const renderGrip = useCallback(
    () => <View style={styles.grip}>{grabber && <Grabber {...grabberOptions} />}</View>,
    [grabber, grabberOptions],
  );

  const footerRoom = !!footer && (
    <View style={[insets.bottom > 0 && { paddingBottom: insets.bottom }, footerStyle]}>{footer}</View>
  );
  const area = (
    <View
      style={[
        styles.area,
        isMovedAtTop && styles.belowGrip,
        !isAuto && scrollable && styles.growing,
        contentStyle,
      ]}
    >
      {/* Above the content, but before it in the order for screen readers. */}
      {overlayHeader}
      {children}
    </View>
  );

  return (
    <Layer dialog={dialog} isCovered={isCovered} aria-label={accessibilityLabel} style={styles.layer}>
      <Pressable tabIndex={-1} accessible={false} onPress={requestClose} style={StyleSheet.absoluteFill} />
      <BottomSheet
        ref={sheet}
        index={initialIndex}
        snapPoints={heights}
        enableDynamicSizing={isAuto}
        maxDynamicContentSize={highest}
        enablePanDownToClose={dismissible}
        enableContentPanningGesture={draggable && !isMovedAtTop}
        enableHandlePanningGesture={draggable}
        enableOverDrag={false}
        keyboardBlurBehavior="restore"
        accessible={false}
        accessibilityLabel={null}
        accessibilityRole={null}
        animationConfigs={RISE}
        backdropComponent={renderBackdrop}
        // Screen readers would announce the library's own background as a slider.
        backgroundComponent={null}
        handleComponent={isMovedAtTop ? renderGrip : null}
        style={[
          styles.sheet,
          {
            backgroundColor: backgroundColor ?? colors.bgSurface,
            borderTopLeftRadius: cornerRadius,
            borderTopRightRadius: cornerRadius,
            maxWidth: maxContentWidth,
          },
        ]}
        onAnimate={(_from, to) => {
          hasRisen.current = true;
          if (to > index) setIndex(to);
        }}
        onChange={(reached) => {
          if (reached < 0) return;
          setIndex(reached);
          setComing(false);
          onDetent(reached);
        }}
        onClose={onGone}
      >
        {isAuto ? (
          <BottomSheetView>
            <FieldWatcher style={!footer && insetAdjustment !== 'never' && { paddingBottom: insets.bottom }}>
              {header && <View style={headerStyle}>{header}</View>}
              <ScrollView
                alwaysBounceVertical={false}
                // Otherwise the first tap on a button would only close the keyboard.
                keyboardShouldPersistTaps="handled"
                style={[{ maxHeight: highest }, keepRoomBelowCaret(ROOM_BELOW_CARET)]}
              >
                {area}
              </ScrollView>
              {footerRoom}
            </FieldWatcher>
          </BottomSheetView>
        ) : (
          <FieldWatcher style={[styles.growing, { paddingBottom: hiddenHeight }]}>
            {header && <View style={headerStyle}>{header}</View>}
            <View style={styles.growing}>
              {area}
              {footer && <View style={styles.footer}>{footerRoom}</View>}
            </View>
          </FieldWatcher>
        )}
        {grabber && !isMovedAtTop && <Grabber {...grabberOptions} />}
      </BottomSheet>
    </Layer>
  );
}

function Grabber({ topMargin = 6, width = 36, height = 5, color }: NonNullable<SheetLook['grabberOptions']>) {
  const { colors, isDark } = useTheme();
  const backgroundColor = color ?? (isDark ? colors.staticWhite80 : 'rgba(0, 0, 0, 0.24)');
  return <View style={[styles.grabber, { top: topMargin, width, height, backgroundColor }]} />;
}

function Backdrop({ animatedIndex, color }: BottomSheetBackdropProps & { color: string }) {
  const style = useAnimatedStyle(() => ({
    opacity: interpolate(animatedIndex.value, [-1, 0], [0, 1], Extrapolation.CLAMP),
  }));
  return <Animated.View style={[styles.backdrop, { backgroundColor: color }, style]} />;
}

const styles = StyleSheet.create({
  // Above the screens, below menus and toasts.
  layer: { ...StyleSheet.absoluteFill, zIndex: 500, elevation: 500 },
  backdrop: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  sheet: { marginHorizontal: 'auto', width: '100%', overflow: 'hidden' },
  area: { width: '100%', paddingTop: TOP_PADDING },
  grip: { height: GRIP_HEIGHT },
  belowGrip: { paddingTop: 0 },
  growing: { flex: 1, minHeight: 0 },
  footer: { position: 'absolute', left: 0, right: 0, bottom: 0 },
  grabber: { position: 'absolute', alignSelf: 'center', borderRadius: 3, pointerEvents: 'none' },
});
