import { makeMutable, type SharedValue } from 'react-native-reanimated';

const progressByLink = new Map<string, SharedValue<number>>();

/**
 * Where the pager with this link stands: 1.4 is on its way between the second and the third page. The pager writes it
 * on the animation thread, and the tab bar with the same link follows.
 */
export function getLinkedProgress(linkId: string): SharedValue<number> {
  const known = progressByLink.get(linkId);
  if (known) return known;
  const progress = makeMutable(0);
  progressByLink.set(linkId, progress);
  return progress;
}
