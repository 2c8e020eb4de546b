export { DEACTIVATED } from './aliases/AliasChoiceRow';
export { AliasTypeIcon } from './aliases/AliasTypeIcon';
export { Badge } from './aliases/Badge';
export { MailboxAliasesSheet } from './aliases/mailboxSheet/MailboxAliasesSheet';
