import { useEffect } from 'react';
import { onBackButton } from '@/platform/backButton';
import { navigationRef } from './navigationRef';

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
