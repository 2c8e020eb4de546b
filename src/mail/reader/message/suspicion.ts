import { isMailboxType } from '@/mail/folders/folderModel';
import type { MailboxRecord } from '@/mail/folders/types';
import type { MailAddress } from '@/mail/records';
import { checkEmailForSuspicious } from '@/mailSafety/suspiciousSender';

/** Whether a sender pretends to be the service, and the folder doesn't say so already. */
export const isSuspiciousMessage = (
  sender: MailAddress | undefined,
  folder: MailboxRecord | undefined,
): boolean =>
  checkEmailForSuspicious(sender) && !isMailboxType(folder, 'junk') && !isMailboxType(folder, 'trash');
