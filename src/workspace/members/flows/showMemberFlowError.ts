import { showErrorToast } from '@/ui/toasts';
import { getMemberFlowToastMessage, type MemberFlowError } from './memberFailures';

/** Gives what belongs under a field; all else is told at once. */
export function showMemberFlowError(error: MemberFlowError): { username?: string; contactEmail?: string } {
  if (error.kind === 'field') return { [error.field]: error.message };
  const message = getMemberFlowToastMessage(error);
  if (message) showErrorToast(message);
  return {};
}
