import type { MailboxRecord } from '@/mail/folders/types';
import { checkEmailForSuspicious } from '@/mail/people/suspiciousSender';
import type { MailAddress } from '@/mail/records';
import { isMailboxType } from '../../folders/folderModel';

/** Whether somebody poses as the service, in a folder where that still has to be said. */
export const isSuspiciousMessage = (
  sender: MailAddress | undefined,
  folder: MailboxRecord | undefined,
): boolean =>
  checkEmailForSuspicious(sender) && !isMailboxType(folder, 'junk') && !isMailboxType(folder, 'trash');
