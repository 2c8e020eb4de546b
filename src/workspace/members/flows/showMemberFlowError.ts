import { showErrorToast } from '@/ui/toasts';
import { getMemberFlowToastMessage, type MemberFlowError } from './memberFailures';

/** Returns errors that belong under a field; shows others as a toast. */
export function showMemberFlowError(error: MemberFlowError): { username?: string; contactEmail?: string } {
  if (error.kind === 'field') return { [error.field]: error.message };
  const message = getMemberFlowToastMessage(error);
  if (message) showErrorToast(message);
  return {};
}
