import type { MailboxRecord } from '@/mail/folders/types';
import { checkEmailForSuspicious } from '@/mail/people/suspiciousSender';
import type { MailAddress } from '@/mail/records';
import { isMailboxType } from '../../folders/folderModel';

/** Whether a sender pretends to be the service, and the folder doesn't say so already. */
export const isSuspiciousMessage = (
  sender: MailAddress | undefined,
  folder: MailboxRecord | undefined,
): boolean =>
  checkEmailForSuspicious(sender) && !isMailboxType(folder, 'junk') && !isMailboxType(folder, 'trash');
