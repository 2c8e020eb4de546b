import { useEffect } from 'react';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { uiActions } from '@/ui/uiSlice';
import { selectAppUpdateConfig } from '../remoteConfig/selectUpdateRules';
import { canShowRecommendedUpdateSheet } from './dismissals';
import { selectDueUpdate } from './selectUpdate';

/** For the whole process: one invitation is enough. */
let lastRecommended: string | null = null;

/** Invites to an update as soon as the configuration is there and the lock is open, and after each change. */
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
