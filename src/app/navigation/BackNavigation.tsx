import { useEffect } from 'react';
import { navigationRef } from '@/navigation/navigationRef';
import { onBackButton } from '@/platform/backButton';

function goBack(): boolean {
  if (!navigationRef.isReady() || !navigationRef.canGoBack()) return false;
  navigationRef.goBack();
  return true;
}

/** Stands before the screens in the tree, so that every sheet, menu and screen is asked for a back press first. */
export function BackNavigation() {
  useEffect(() => onBackButton(goBack), []);
  return null;
}
