import { showErrorToast } from '@/ui/toasts';
import { getMemberFlowToastMessage, type MemberFieldErrors, type MemberFlowError } from './memberFailures';

/** Returns errors that belong under a field and shows others as a toast. If the form has closed, it shows them all. */
export function showMemberFlowError(error: MemberFlowError, isFormOpen = true): MemberFieldErrors {
  if (error.kind === 'invalid') return error.errors;
  if (error.kind === 'field' && isFormOpen) return { [error.field]: error.message };
  const message = error.kind === 'field' ? error.message : getMemberFlowToastMessage(error);
  if (message) showErrorToast(message);
  return {};
}
