export { disposeMailboxesSocket, getSocketInstance } from './currentSocket';
export { createMailboxesSocket } from './mailboxesSocket';
