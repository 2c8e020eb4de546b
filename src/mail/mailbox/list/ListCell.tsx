import { useFlashListContext } from '@shopify/flash-list';
import type { Ref } from 'react';
import { type LayoutChangeEvent, View, type ViewProps } from 'react-native';

interface ListCellProps extends ViewProps {
  index: number;
  ref?: Ref<View>;
}

/**
 * The box of a row. Its size is reported late: by then the list may be shorter than the row's place in it, and would look
 * for a place that is gone.
 */
export function ListCell({ index, onLayout, ...cell }: ListCellProps) {
  const list = useFlashListContext();
  const report = (event: LayoutChangeEvent) => {
    if (list?.getRef()?.getLayout(index)) onLayout?.(event);
  };
  return <View {...cell} onLayout={report} />;
}
