import { useEffect } from 'react';
import { securitySelectors } from '@/auth/lock/securitySelectors';
import { deviceInfo } from '@/platform/deviceInfo';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { uiActions } from '@/ui/uiSlice';
import {
  selectAppUpdateConfig,
  selectIsLoadedConfig,
  selectPlatformUpdateConfig,
} from '../remoteConfig/selectUpdateRules';
import { canShowRecommendedUpdateSheet } from './dismissals';
import { findDueUpdate } from './dueUpdate';

/** For the whole process: one invitation is enough. */
let lastRecommended: string | null = null;

/** Asks for an update that is due as soon as the configuration is there and the lock is open, and after each change. */
export function useUpdateCheck(): void {
  const dispatch = useAppDispatch();
  const isReady = useAppSelector(
    (state) => selectIsLoadedConfig(state) && !securitySelectors.isLockShown(state),
  );
  const config = useAppSelector(selectAppUpdateConfig);
  const rule = useAppSelector(selectPlatformUpdateConfig);

  useEffect(() => {
    const due = isReady ? findDueUpdate(rule, deviceInfo.appVersion) : null;
    if (!due) return;
    const { type, version } = due;
    if (type === 'recommended') {
      const isRepeated = config.recommendedOncePerSession && lastRecommended === version;
      if (isRepeated || !canShowRecommendedUpdateSheet(version)) return;
      lastRecommended = version;
    }
    dispatch(uiActions.updateModal({ isOpen: true, type, latestVersion: version }));
  }, [dispatch, isReady, config, rule]);
}
