import { useState } from 'react';
import { useAnimatedReaction } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useStableCallback } from '@/ui/hooks';
import { useSearchMorphProgress } from '../search/useSearchMorph';

/**
 * Which of the toolbar's two rows are mounted: the buttons, the search field or, during the animation between them,
 * both.
 */
export function useMorphRows(isSearchMode: boolean): { buttons: boolean; search: boolean } {
  const morph = useSearchMorphProgress();
  const [rows, setRows] = useState({ buttons: !isSearchMode, search: isSearchMode });
  if (!(isSearchMode ? rows.search : rows.buttons)) setRows({ buttons: true, search: true });

  const settle = useStableCallback((progress: number) => {
    if (progress === (isSearchMode ? 1 : 0)) setRows({ buttons: !isSearchMode, search: isSearchMode });
  });
  useAnimatedReaction(
    () => morph.value,
    (progress) => {
      if (progress === 0 || progress === 1) scheduleOnRN(settle, progress);
    },
  );
  return rows;
}
