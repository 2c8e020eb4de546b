import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getBottomToolbarInset } from './toolbarGeometry';

/** What a list of the screen keeps free below its last row. */
export const useToolbarInset = (): number => getBottomToolbarInset(useSafeAreaInsets().bottom);
