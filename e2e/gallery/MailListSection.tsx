/*
 * Shows the mailbox list filled with generated messages and gives tests two handles on window, one
 * to change the rows and one to record which are drawn. Rows pass from makeRow through
 * buildEmailItems and watchItem into the list, whose actions are stubs. Object identity matters
 * along this path, since the record is meant to show which rows a change really redraws.
 */
import { useEffect, useMemo, useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { makeMutable } from 'react-native-reanimated';
import { EmailList } from '@/mail/mailbox/list/EmailList';
import { type ListSurroundings, ListSurroundingsProvider } from '@/mail/mailbox/list/EmailRow';
import { buildEmailItems } from '@/mail/mailbox/list/emailItems';
import { ListSurface } from '@/mail/mailbox/list/ListSurface';
import type { EmailListItem } from '@/mail/mailbox/rows/emailListItem';
import { createSwipeGestures } from '@/mail/mailbox/rows/swipe/useSwipeGestures';
import type { MessageRow } from '@/mail/records';

const SENDERS = ['Dana Fox', 'Ivan Petrov', 'Mira Holm', 'Priya Nair', 'Tom Weber', 'さくら商店'];
const FILES = ['report.pdf', 'photo.jpg', 'budget.xlsx'];

/** Makes a realistic row: some are unread, some starred, some have files or answers. */
function makeRow(id: number): MessageRow {
  // The remainder keeps the index in range: id 8 gives 2, so Mira Holm, whose address below
  // becomes person2.
  const name = SENDERS[id % SENDERS.length]!;
  // Each id is one hour older than the one before, counted from a fixed date, so the dates are the
  // same in every run.
  const date = new Date(Date.UTC(2026, 0, 1) - id * 3_600_000).toISOString();
  // Only multiples of 7 have files: id 21 gets one, id 7 two and id 14 all three.
  const files = id % 7 === 0 ? FILES.slice(0, 1 + (id % 3)) : [];
  return {
    id,
    mailbox: 'inbox',
    idate: date,
    date,
    from: { name, address: `person${id % SENDERS.length}@example.org` },
    to: [{ name: 'Alice Hart', address: 'alice@vorlix.example' }],
    subject: `Letter ${id} about the harbour`,
    intro: 'The old lighthouse gets a new lamp, and the bakery a second oven.',
    seen: id % 4 !== 0,
    flagged: id % 9 === 0,
    thread: `thread-${id}`,
    threadSize: id % 5 === 0 ? 3 : 1,
    attachments: files.map((filename, file) => ({
      id: `${id}-${file}`,
      filename,
      size: 5000,
      contentType: 'application/octet-stream',
    })),
  };
}

const nothing = () => {};
const nobody: ReadonlySet<string> = new Set();

/**
 * Built once outside the component, so the provider gets the same value on each render. That is
 * also why makeMutable is used, as a hook could not be called here.
 */
const surroundings: ListSurroundings = {
  actions: {
    star: nothing,
    toggleRead: nothing,
    markRead: nothing,
    move: nothing,
    trash: nothing,
    junk: nothing,
    restore: nothing,
    toggleSelection: nothing,
    pressAvatar: nothing,
    cancelSelection: nothing,
    selectAll: nothing,
    readSelection: nothing,
    starSelection: nothing,
    openMoveToFolder: nothing,
    trashSelection: nothing,
    moveSelection: nothing,
  },
  opening: { press: nothing, pressIn: nothing },
  swipeGestures: { ...createSwipeGestures(makeMutable(false)), rowWidth: 392 },
  scrollOffsets: new Map(),
  onSwipeGestureActiveChange: nothing,
  onSwipeOpenChange: nothing,
};

declare global {
  interface Window {
    /** Changes the list as the store does: unchanged rows remain the same objects. */
    changeMail?: (change: (rows: MessageRow[]) => MessageRow[]) => void;
    /** A test may put a set here, to which every drawn row adds its id. */
    drawnMail?: Set<string>;
  }
}

/**
 * Keyed weakly by the original item, so a wrapper can be freed once its item is no longer used.
 */
const watchedItems = new WeakMap<EmailListItem, EmailListItem>();

/** Wraps an item so that the test learns when its row is drawn. The row sees no difference. */
function watchItem(item: EmailListItem): EmailListItem {
  // The same item must give the same wrapper; otherwise each change would hand the list new
  // objects even for rows that stayed as they were.
  const known = watchedItems.get(item);
  if (known) return known;
  // The getter is defined on a copy, which leaves the original item untouched.
  const watched = { ...item };
  Object.defineProperty(watched, 'subject', {
    enumerable: true,
    // Reading the subject counts as drawing the row. Without a set on window nothing is recorded.
    // As the property is enumerable, spreading the wrapper reads it too.
    get() {
      window.drawnMail?.add(item.id);
      return item.subject;
    },
  });
  watchedItems.set(item, watched);
  return watched;
}

/** A folder of 5,000 messages. */
export function MailListSection() {
  const { height } = useWindowDimensions();
  // Ids run from 1 to 5000, as the index starts at 0. The initialiser form makes the rows only on
  // mount.
  const [messages, setMessages] = useState(() => Array.from({ length: 5000 }, (_, id) => makeRow(id + 1)));
  useEffect(() => {
    // The state setter itself is exposed: React calls a function given to it with the latest rows,
    // which fits the declared type.
    window.changeMail = setMessages;
  }, []);
  // Renders that leave the messages alone, such as a change of window height, reuse the same
  // array.
  const emails = useMemo(
    () => buildEmailItems({ messages, aliases: [], userAddress: 'alice@vorlix.example' }).map(watchItem),
    [messages],
  );
  return (
    <View style={{ height: height - 32, marginHorizontal: -16 }}>
      <ListSurroundingsProvider value={surroundings}>
        <ListSurface>
          <EmailList
            placeName="inbox"
            folderType="inbox"
            emails={emails}
            isActive
            live={null}
            selection={nobody}
          />
        </ListSurface>
      </ListSurroundingsProvider>
    </View>
  );
}
