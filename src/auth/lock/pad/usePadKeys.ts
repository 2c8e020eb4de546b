import { type RefObject, useEffect } from 'react';
import type { View } from 'react-native';
import { takeTypedKeys } from '@/platform/typedKeys';
import { useStableCallback } from '@/ui/hooks';

/** Lets a hardware keyboard type the PIN. `page` is the page's outermost view. */
export function usePadKeys(
  page: RefObject<View | null>,
  onDigit: (digit: string) => void,
  onDelete: () => void,
): void {
  const type = useStableCallback((key: string) => {
    if (/^\d$/.test(key)) onDigit(key);
    else if (key === 'Backspace') onDelete();
  });
  useEffect(() => takeTypedKeys(page.current, type), [page, type]);
}
