import { useBottomSheetInternal } from '@gorhom/bottom-sheet';
import { View, type ViewProps } from 'react-native';

/** The library asks only whether a field has the focus, not which. */
const SOME_FIELD = 1;

/**
 * Lets the sheet make way for the screen keyboard. By itself the library does that for fields of its own kind only;
 * this hears of every field inside.
 */
export function FieldWatcher(view: ViewProps) {
  const { animatedKeyboardState } = useBottomSheetInternal();
  const setTarget = (target: number | undefined) =>
    animatedKeyboardState.set((state) => ({ ...state, target }));
  return <View {...view} onFocus={() => setTarget(SOME_FIELD)} onBlur={() => setTarget(undefined)} />;
}
