import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getBottomToolbarInset } from './toolbarGeometry';

/** The space that a list keeps free below its last row. */
export const useToolbarInset = (): number => getBottomToolbarInset(useSafeAreaInsets().bottom);
