import { StackActions } from '@react-navigation/native';
import { navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import type { IncomingFile } from '@/platform/incomingShares';

/** Opens the composer above the present screen. A letter that the user is writing stays open below. */
export const openNewLetter = (sharedFiles?: IncomingFile[]) =>
  navigationRef.dispatch(StackActions.push(Paths.Composer, { mode: 'new', sharedFiles }));
