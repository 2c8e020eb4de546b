import { sayUnknown } from '@/api/changes';
import { showInfoToast } from '@/ui/toasts';
import type { MemberFlowResult } from './memberFlows';

/** Tells the user where the end isn't known yet, and waits for it. `whether` goes on after "We can't tell yet whether". */
export async function waitForEnd(
  flow: Promise<MemberFlowResult>,
  whether: string,
): Promise<MemberFlowResult> {
  const result = await flow;
  if (result.kind !== 'unknown') return result;
  showInfoToast(sayUnknown(whether));
  return result.known;
}
