import type { PlatformUpdateConfig } from '../remoteConfig/updateRules';
import { isVersionGreaterOrEqual, isVersionLessThan } from './versions';

interface DueUpdate {
  type: 'required' | 'recommended';
  version: string;
}

/** The update that the rule demands or recommends for an installed version. A required one comes first. */
export function findDueUpdate(rule: PlatformUpdateConfig, installed: string): DueUpdate | null {
  const { required, requiredEnabled, recommended, recommendedEnabled, recommendedFrom } = rule;
  if (requiredEnabled && isVersionLessThan(installed, required))
    return { type: 'required', version: required };
  const isInvited = !recommendedFrom || isVersionGreaterOrEqual(installed, recommendedFrom);
  const isDue = recommendedEnabled && isInvited && isVersionLessThan(installed, recommended);
  return isDue ? { type: 'recommended', version: recommended } : null;
}
