/** How every screen opens the reader. Carries no secret of the account. */
export interface ReaderRouteParams {
  emailId: string;
  mailboxId: string;
  threadId?: string;
  /** The opener knows that the thread holds more than one message. */
  isThread?: boolean;
  /** The sender's password, just proved right by the opener. */
  passwordEncryption?: { password: string; key?: string };
  /** The account password was just proved and handed to the accounts area. */
  v2vUnlocked?: boolean;
}
