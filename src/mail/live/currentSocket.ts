import type { Socket } from 'socket.io-client';

/** An event connection of one account, from its first wish for a token to its end. */
export interface MailboxesConnection {
  /** None while the token is on its way. */
  getSocket: () => Socket | null;
  /** Final, and safe to call again. */
  close: () => void;
}

let current: MailboxesConnection | null = null;

/** There is one connection at a time: the former ends before the next begins. */
export function setCurrentConnection(open: () => MailboxesConnection): MailboxesConnection {
  disposeMailboxesSocket();
  current = open();
  return current;
}

export const getSocketInstance = (): Socket | null => current?.getSocket() ?? null;

/** For whoever ends the session: no event of it arrives after this. */
export function disposeMailboxesSocket(): void {
  const connection = current;
  current = null;
  connection?.close();
}
