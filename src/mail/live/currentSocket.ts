import type { Socket } from 'socket.io-client';

/** The event connection of one account. */
export interface MailboxesConnection {
  socket: Socket;
  /** Can be called more than once. */
  close: () => void;
}

let current: MailboxesConnection | null = null;

/** Closes the former connection before it opens the next. */
export function setCurrentConnection(open: () => MailboxesConnection): MailboxesConnection {
  disposeMailboxesSocket();
  current = open();
  return current;
}

export const getSocketInstance = (): Socket | null => current?.socket ?? null;

/** Called at a logout: no event arrives afterwards. */
export function disposeMailboxesSocket(): void {
  const connection = current;
  current = null;
  connection?.close();
}
