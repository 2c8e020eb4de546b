import { BottomSheetFlatList, type BottomSheetFlatListMethods } from '@gorhom/bottom-sheet';
import type { ComponentProps } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';

export type SheetFlatListHandle = BottomSheetFlatListMethods;

type SheetFlatListProps<Item> = ComponentProps<typeof BottomSheetFlatList<Item>> & {
  /** Gets the scroll offset, for a `BottomSheetHeader`. */
  scrollY: SharedValue<number>;
};

/** A long list in a sheet. Only the visible rows are drawn. */
export function SheetFlatList<Item>({ scrollY, ...list }: SheetFlatListProps<Item>) {
  // The library accepts this handler, but its types don't have it.
  const following = {
    onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
      scrollY.value = nativeEvent.contentOffset.y;
    },
  };
  return <BottomSheetFlatList<Item> keyboardShouldPersistTaps="handled" {...list} {...following} />;
}
