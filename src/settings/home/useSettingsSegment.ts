/*
 * Keeps the chosen segment in state, lets new route params override it and returns what may be
 * shown for the user's access.
 */
import { useState } from 'react';
import { selectCanAccessWorkspace, selectWorkspaceSections } from '@/accounts/userSelectors';
import type { RouteParams } from '@/navigation/paths';
import { useAppSelector } from '@/store/hooks';
import {
  getInitialSettingsSegment,
  isSettingsSegment,
  resolveVisibleSettingsSegment,
} from './settingsSegment';

/**
 * Whether the business or the personal settings are shown. Navigating to the open page again may switch between them.
 */
export function useSettingsSegment(params: RouteParams['Settings']) {
  const canAccess = useAppSelector(selectCanAccessWorkspace);
  const sections = useAppSelector(selectWorkspaceSections);
  const [segment, selectSegment] = useState(() => getInitialSettingsSegment(params?.section));
  const [followed, setFollowed] = useState(params);
  // State is set during rendering, so React renders again before showing the old segment.
  // Remembering the params ends the loop, and params without a valid section leave the choice
  // alone.
  if (followed !== params) {
    setFollowed(params);
    if (isSettingsSegment(params?.section)) selectSegment(params.section);
  }
  const showSwitch = canAccess && sections.length > 0;
  return { showSwitch, segment: resolveVisibleSettingsSegment(segment, showSwitch), selectSegment, sections };
}
