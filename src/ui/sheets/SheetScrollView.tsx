import { BottomSheetScrollView, type BottomSheetScrollViewMethods } from '@gorhom/bottom-sheet';
import type { ComponentProps } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';

export type SheetScrollViewHandle = BottomSheetScrollViewMethods;

type ScrollEvent = NativeSyntheticEvent<NativeScrollEvent>;

interface SheetScrollViewProps extends Omit<ComponentProps<typeof BottomSheetScrollView>, 'onScroll'> {
  onScroll?: (event: ScrollEvent) => void;
  /** Gets the scroll offset, for a `BottomSheetHeader`. */
  scrollY?: SharedValue<number>;
}

/** Scrolling content of a sheet. Pulled down at its top, it moves the sheet. */
export function SheetScrollView({ scrollY, onScroll, ...props }: SheetScrollViewProps) {
  const follow = (event: ScrollEvent) => {
    if (scrollY) scrollY.value = event.nativeEvent.contentOffset.y;
    onScroll?.(event);
  };
  return <BottomSheetScrollView keyboardShouldPersistTaps="handled" {...props} onScroll={follow} />;
}
