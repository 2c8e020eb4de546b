import { sayUnknown } from '@/api/changes';
import { showInfoToast } from '@/ui/toasts';
import type { MemberFlowResult } from './memberFlows';

/**
 * Waits for a flow. If its outcome isn't known yet, a toast says "We can't tell yet whether", followed by `whether`.
 */
export async function waitForFlow(
  flow: Promise<MemberFlowResult>,
  whether: string,
): Promise<MemberFlowResult> {
  const result = await flow;
  if (result.kind !== 'unknown') return result;
  showInfoToast(sayUnknown(whether));
  return result.known;
}
