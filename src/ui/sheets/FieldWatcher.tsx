import { useBottomSheetInternal } from '@gorhom/bottom-sheet';
import { View, type ViewProps } from 'react-native';

/** The library checks only whether a field has the focus, and not which one. */
const SOME_FIELD = 1;

/**
 * Moves the sheet up when the screen keyboard opens. The library does that only for its own kind of field. This
 * component reports the focus of all fields inside it.
 */
export function FieldWatcher(view: ViewProps) {
  const { animatedKeyboardState } = useBottomSheetInternal();
  const setTarget = (target: number | undefined) =>
    animatedKeyboardState.set((state) => ({ ...state, target }));
  return <View {...view} onFocus={() => setTarget(SOME_FIELD)} onBlur={() => setTarget(undefined)} />;
}
