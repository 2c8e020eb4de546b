import { randomBytes } from 'node:crypto';
import type { Message } from '../mail/types';
import { Clock } from './clock';
import type { Session, User, Workspace } from './types';

export interface EventTarget {
  /** Only this session's sockets. */
  onlySession?: string;
  /** The session that made the change. It gets no event. */
  exceptSession?: string;
}

export interface EventSender {
  send(userId: string, event: string, payload?: unknown, target?: EventTarget): void;
  closeSession(sessionId: string): void;
  /** Breaks the connections, like a bad network. Clients connect again. */
  dropUser(userId: string): void;
  /** The lines go dead: nothing that the service sends arrives any more, and no client is told. */
  silenceUser(userId: string): void;
  dropAll(): void;
  count(userId: string): number;
}

export interface Submission {
  id: string;
  userId: string;
  /** On the service's clock. Until then the sender can undo. */
  dueAt: number;
  callOff: () => void;
  deliver: () => void;
  /** Turns the mail back into a draft. */
  takeBack: () => Message;
}

interface MailedCode {
  kind: string;
  code?: string;
  link?: string;
  token?: string;
  to: string;
  at: string;
}

export interface Invitation {
  userId: string;
  /** On the service's clock. */
  expiresAt: number;
}

interface State {
  users: Map<string, User>;
  sessions: Map<string, Session>;
  workspaces: Workspace[];
  /** Every address that was ever used. None is given out again. */
  takenAddresses: Set<string>;
  encryptedContents: Map<string, { text: string; expiredAt: number }>;
  queue: Map<string, Submission>;
  /** Mail to addresses of other services. */
  outbox: { from: string; to: string; subject: string; at: string }[];
  invitations: Map<string, Invitation>;
  /** The last code or invitation sent, by user id. */
  mailedCodes: Map<string, MailedCode>;
  counters: Map<string, number>;
}

function emptyState(): State {
  return {
    users: new Map(),
    sessions: new Map(),
    workspaces: [],
    takenAddresses: new Set(),
    encryptedContents: new Map(),
    queue: new Map(),
    outbox: [],
    invitations: new Map(),
    mailedCodes: new Map(),
    counters: new Map(),
  };
}

/** All data of one service. A process may hold several, each with its own clock and sockets. */
export interface World extends State {
  readonly clock: Clock;
  events: EventSender;
}

const noEvents: EventSender = {
  send() {},
  closeSession() {},
  dropUser() {},
  silenceUser() {},
  dropAll() {},
  count: () => 0,
};

export function createWorld(): World {
  return { clock: new Clock(), events: noEvents, ...emptyState() };
}

export function emptyWorld(world: World): void {
  world.clock.reset();
  Object.assign(world, emptyState());
}

/** Ids are counted, so that the same seed and requests lead to the same ids. */
export function nextId(world: World, kind: string): string {
  const count = (world.counters.get(kind) ?? 0) + 1;
  world.counters.set(kind, count);
  return `${kind}_${count}`;
}

/** Cookies and tokens are random: those from before a reset must not work after it. */
export function newToken(): string {
  return randomBytes(24).toString('base64url');
}
