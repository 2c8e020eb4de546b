import { useEffect } from 'react';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { uiActions } from '@/ui/uiSlice';
import { selectAppUpdateConfig } from '../remoteConfig/selectUpdateRules';
import { canShowRecommendedUpdateSheet } from './dismissals';
import { selectDueUpdate } from './selectUpdate';

/** The last recommended version. Kept until the application ends, so that it can recommend each version only once. */
let lastRecommended: string | null = null;

/**
 * Opens the invitation to an update when the configuration has loaded and the application is unlocked, and checks again
 * after each change.
 */
export function useUpdateCheck(): void {
  const dispatch = useAppDispatch();
  const config = useAppSelector(selectAppUpdateConfig);
  const due = useAppSelector(selectDueUpdate);

  useEffect(() => {
    if (due?.type !== 'recommended') return;
    const { type, version } = due;
    const isRepeated = config.recommendedOncePerSession && lastRecommended === version;
    if (isRepeated || !canShowRecommendedUpdateSheet(version)) return;
    lastRecommended = version;
    dispatch(uiActions.updateModal({ isOpen: true, type, latestVersion: version }));
  }, [dispatch, config, due]);
}
