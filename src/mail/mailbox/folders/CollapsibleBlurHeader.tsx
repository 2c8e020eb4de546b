import type { ReactNode } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import { BOTTOM_SHEET_HEADER_HEIGHT, BottomSheetHeader } from '@/ui/sheets';

export const COLLAPSIBLE_HEADER_HEIGHT = BOTTOM_SHEET_HEADER_HEIGHT;

interface CollapsibleBlurHeaderProps {
  left: ReactNode;
  right: ReactNode;
  scrollY: SharedValue<number>;
  topInset: number;
}

/** Floats over a page. The controls stay in place, and the page fades out below them as it scrolls. */
export function CollapsibleBlurHeader(props: CollapsibleBlurHeaderProps) {
  return <BottomSheetHeader {...props} placement="overlay" clearSideInsets={false} />;
}
