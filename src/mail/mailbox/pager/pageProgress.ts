import { makeMutable } from 'react-native-reanimated';

/**
 * Where the folder pager stands: 1.4 is on its way between the second and the third page. The pager writes it on the
 * animation thread, and the tab bar follows.
 */
export const pageProgress = makeMutable(0);
