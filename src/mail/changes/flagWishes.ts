import { guardAccount } from '@/accounts/accountGuard';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { getCachedMessages, getCachedThreads } from '@/mail/lists/cachedMail';
import { doubtLists } from '@/mail/lists/doubtfulLists';
import { withUpdates } from '@/mail/lists/listChanges';
import { messageApi } from '@/mail/lists/messageApi';
import { getMessageKey, isSameThread } from '@/mail/lists/messageList';
import type { MessageUpdateRef, MessageUpdateRequest } from '@/mail/lists/types';
import { noteConfirmedFlag } from '@/mail/lists/wishes';
import type { MessageRow } from '@/mail/records';
import type { StoreAccess } from '@/store/state';
import { followChange } from './changesUnderWay';
import type { KnownMessage, MessageName } from './types';

/** Keys of the messages that have the flag. */
type Flagged = ReadonlySet<string>;

/**
 * Messages that change in one request. The read mark belongs to a single message. A star is taken off the whole thread
 * at once, so its lane is the thread.
 */
interface Lane {
  id: string;
  thread: string | undefined;
  /** The messages that the user named. */
  named: Map<string, MessageUpdateRef>;
  /** What the service has confirmed. */
  confirmed: Flagged;
  /** What the user asked for last. */
  wished: Flagged;
  isRefused: boolean;
  outcome: Promise<boolean>;
  settle: (isDone: boolean) => void;
}

interface FlagWishes {
  /** False when the service refused the last wish; the messages then show their former state. */
  set: (messages: readonly KnownMessage[], value: boolean) => Promise<boolean>;
  /** The value that the user asked for and the service hasn't confirmed; undefined without a request under way. */
  getWishOfRow: (row: MessageRow) => boolean | undefined;
  getWishOfMessage: (message: KnownMessage) => boolean | undefined;
}

const NONE: Flagged = new Set();

const getKey = ({ mailbox, id }: MessageName) => getMessageKey(mailbox, id);

const isSame = (a: Flagged, b: Flagged) => a.size === b.size && [...a].every((key) => b.has(key));

interface Part {
  lanes: Lane[];
  value: boolean;
  request: MessageUpdateRequest;
}

/**
 * The service sets a star on single messages and takes it off whole threads. A message without a thread is named alone.
 */
function buildRequests(flag: 'seen' | 'flagged', lanes: readonly Lane[], value: boolean): Part[] {
  const inThreads = value ? [] : lanes.filter(({ thread }) => thread);
  const single = value ? lanes : lanes.filter(({ thread }) => !thread);
  const threads = inThreads.map(({ thread }) => thread!);
  const messages = single.flatMap(({ named, wished }) =>
    [...named].flatMap(([key, message]) => (wished.has(key) === value ? message : [])),
  );
  const parts: Part[] = [
    { lanes: [...inThreads], value, request: { threads, [flag]: value } },
    { lanes: [...single], value, request: { messages, [flag]: value } },
  ];
  return parts.filter((part) => part.lanes.length > 0);
}

/** Whether the service still holds a flag that the user has taken off. Such requests go first. */
const hasUnwanted = ({ confirmed, wished }: Lane) => [...confirmed].some((key) => !wished.has(key));

const isOpen = ({ confirmed, wished }: Lane) => !isSame(wished, confirmed);

/**
 * Keeps one flag of all messages. At most one request per message is under way, and the user's last tap wins.
 * `onChange` gets the named messages whose flag now shows differently.
 */
export function createFlagWishes(
  store: StoreAccess,
  flag: 'seen' | 'flagged',
  onChange: (messages: readonly MessageName[], value: boolean) => void,
): FlagWishes {
  const lanes = new Map<string, Lane>();
  const getThread = ({ thread }: KnownMessage) => (flag === 'flagged' && thread ? thread : undefined);
  const getLaneId = (message: KnownMessage) => getThread(message) ?? getKey(message);

  /** Called for every listed row, mostly without a wish to find. */
  const findLane = (message: KnownMessage) => (lanes.size > 0 ? lanes.get(getLaneId(message)) : undefined);

  /** A list knows only that some message of the thread has a star; an open thread knows which. */
  function findFlagged(message: KnownMessage): Flagged {
    const state = store.getState();
    const known = [
      ...getCachedMessages(state),
      ...getCachedThreads(state).flatMap(({ data }) => data.results),
    ].filter((other) => getThread(message) && isSameThread(other, message) && other[flag]);
    if (known.length > 0) return new Set(known.map(getKey));
    return message[flag] ? new Set([getKey(message)]) : NONE;
  }

  function openLane(message: KnownMessage): Lane {
    const confirmed = findFlagged(message);
    let settle = (_isDone: boolean) => {};
    const outcome = new Promise<boolean>((resolve) => {
      settle = resolve;
    });
    const thread = getThread(message);
    const id = getLaneId(message);
    return { id, thread, named: new Map(), confirmed, wished: confirmed, isRefused: false, outcome, settle };
  }

  /** A row that stands for a thread has a star if any of its messages has one. */
  const isRowFlagged = ({ thread }: Lane, flagged: Flagged, row: MessageRow) =>
    thread ? flagged.size > 0 : flagged.has(getKey(row));

  function endLane(id: string, lane: Lane): void {
    lanes.delete(id);
    lane.settle(!lane.isRefused);
  }

  async function send({ lanes: sent, value, request }: Part): Promise<void> {
    const account = guardAccount(store.getState);
    const wishes = sent.map(({ wished }) => wished);
    const { error } = await store.dispatch(
      messageApi.endpoints.updateMessages.initiate(request, { track: false }),
    );
    const isLost = error && isOutage(error as ApiError) && account.isCurrent();
    const isDone = !error || (isLost && (await hasArrived(sent, wishes, value)));
    const isShown = account.isCurrent();
    const returned: MessageName[] = [];
    for (const [index, lane] of sent.entries()) {
      const wish = wishes[index]!;
      if (isDone) lane.confirmed = value ? wish : NONE;
      else if (isSame(lane.wished, wish)) returned.push(...giveUp(lane, isShown));
    }
    if (isDone) {
      noteConfirmedFlag(store, (row) => {
        const lane = sent.find(({ id }) => id === getLaneId(row));
        return lane ? withUpdates(row, { [flag]: isRowFlagged(lane, lane.confirmed, row) }) : row;
      });
    }
    // Also after a success: a list that was read meanwhile may hold the former state.
    if (isShown) onChange(returned, !value);
    if (!isDone && isShown) doubtLists();
    goOn(isShown ? sent.filter(isOpen) : [], sent);
  }

  /** After a lost answer one of the messages tells: the service marks all of them or none. */
  async function hasArrived(sent: readonly Lane[], wishes: readonly Flagged[], value: boolean) {
    const { getThreadMeta, createDraft } = messageApi.endpoints;
    const index = sent.findIndex(({ confirmed }, place) => !isSame(confirmed, wishes[place]!));
    if (index === -1) return true;
    const { thread, named, confirmed } = sent[index]!;
    if (thread && !value) {
      const { data, isSuccess } = await store.dispatch(getThreadMeta.initiate(thread, ASK_SERVICE));
      return isSuccess && !data.flagged;
    }
    const [, message] = [...named].find(([key]) => wishes[index]!.has(key) !== confirmed.has(key))!;
    const request = { mailbox: message.mailbox, id: message.uid };
    const { data, isSuccess } = await store.dispatch(createDraft.initiate(request, ASK_SERVICE));
    return isSuccess && data[flag] === value;
  }

  /**
   * The service refused, and the user has asked for nothing else since. Returns the messages that show their former
   * state.
   */
  function giveUp(lane: Lane, isShown: boolean): MessageName[] {
    const { named, wished, confirmed } = lane;
    lane.wished = confirmed;
    // The user is told only while the account is on screen.
    lane.isRefused = isShown;
    return [...named].flatMap(([key, { mailbox, uid }]) =>
      wished.has(key) === confirmed.has(key) ? [] : { mailbox, id: uid },
    );
  }

  /** The user has tapped again: that wish is sent next, unless the service holds this state already. */
  function goOn(open: readonly Lane[], sent: readonly Lane[]): void {
    for (const [id, lane] of lanes) if (sent.includes(lane) && !open.includes(lane)) endLane(id, lane);
    sendAll(open.filter(hasUnwanted), false);
    sendAll(
      open.filter((lane) => !hasUnwanted(lane)),
      true,
    );
  }

  function sendAll(open: readonly Lane[], value: boolean): void {
    for (const part of buildRequests(flag, open, value)) void followChange(send(part));
  }

  return {
    async set(messages, value) {
      const idle = new Map<string, Lane>();
      const concerned = new Set<Lane>();
      const changed: MessageName[] = [];
      for (const message of messages) {
        const { mailbox, id, thread = '' } = message;
        const laneId = getLaneId(message);
        const lane = lanes.get(laneId) ?? idle.get(laneId) ?? openLane(message);
        if (!lanes.has(laneId)) idle.set(laneId, lane);
        concerned.add(lane);
        const key = getKey(message);
        if (lane.wished.has(key) !== value) changed.push({ mailbox, id });
        lane.named.set(key, { thread, mailbox, uid: id });
        lane.wished = value ? new Set([...lane.wished, key]) : NONE;
        lane.isRefused = false;
      }
      for (const [id, lane] of idle) lanes.set(id, lane);
      onChange(changed, value);
      const begun = [...idle.values()];
      if (begun.some(isOpen)) sendAll(begun, value);
      else for (const [id, lane] of idle) endLane(id, lane);
      const outcomes = await Promise.all([...concerned].map(({ outcome }) => outcome));
      return outcomes.every(Boolean);
    },
    getWishOfRow: (row) => {
      const lane = findLane(row);
      return lane && isRowFlagged(lane, lane.wished, row);
    },
    getWishOfMessage: (message) => findLane(message)?.wished.has(getKey(message)),
  };
}
