import { showErrorToast } from '@/ui/toasts';
import { getMemberFlowToastMessage, type MemberFieldErrors, type MemberFlowError } from './memberFailures';

/** Returns errors that belong under a field; shows others as a toast. */
export function showMemberFlowError(error: MemberFlowError): MemberFieldErrors {
  if (error.kind === 'invalid') return error.errors;
  if (error.kind === 'field') return { [error.field]: error.message };
  const message = getMemberFlowToastMessage(error);
  if (message) showErrorToast(message);
  return {};
}
