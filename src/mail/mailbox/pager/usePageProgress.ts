import { makeMutable, type SharedValue } from 'react-native-reanimated';

const pageProgress = makeMutable(0);

/**
 * Where the folder pager stands: 1.4 is on its way between the second and the third page. The pager writes it on the
 * animation thread, and the tab bar follows.
 */
export const usePageProgress = (): SharedValue<number> => pageProgress;
