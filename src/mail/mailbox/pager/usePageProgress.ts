import { makeMutable, type SharedValue } from 'react-native-reanimated';

const pageProgress = makeMutable(0);

/**
 * The position of the folder pager: 1.4 lies between the second and the third page. The pager writes it on the
 * animation thread, and the tab bar reads it there.
 */
export const usePageProgress = (): SharedValue<number> => pageProgress;
