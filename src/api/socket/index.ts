export { disposeMailboxesSocket, getSocketInstance } from './currentSocket';
export { createMailboxesSocket } from './mailboxesSocket';
export { fetchWsToken } from './socketToken';
