import { StackActions } from '@react-navigation/native';
import { navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import type { IncomingFile } from '@/platform/incomingShares';

/** Over whatever is on screen: a letter that is being written stays as it is below. */
export const openNewLetter = (sharedFiles?: IncomingFile[]) =>
  navigationRef.dispatch(StackActions.push(Paths.Composer, { mode: 'new', sharedFiles }));
