export { AliasTypeIcon } from './aliases/AliasTypeIcon';
export { MailboxAliasesSheet } from './aliases/mailboxSheet/MailboxAliasesSheet';
