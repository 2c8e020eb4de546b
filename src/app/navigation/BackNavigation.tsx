import { useEffect } from 'react';
import { navigationRef } from '@/navigation/navigationRef';
import { onBackButton } from '@/platform/backButton';

function goBack(): boolean {
  if (!navigationRef.isReady() || !navigationRef.canGoBack()) return false;
  navigationRef.goBack();
  return true;
}

/**
 * Handles the back button when no sheet, menu or screen has. Mounted before the screens, because the handlers that are
 * registered last are called first.
 */
export function BackNavigation() {
  useEffect(() => onBackButton(goBack), []);
  return null;
}
