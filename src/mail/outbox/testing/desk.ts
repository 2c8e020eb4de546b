import { parseFragment, serialize } from 'parse5';
import { onTestFinished, vi } from 'vitest';
import { userActions } from '@/accounts/authSlice';
import { aliasApi } from '@/addresses/aliases/aliasApi';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { abandonRenewals } from '@/api/session';
import { createTestStore } from '@/api/testing/createTestStore';
import type { startLocalService } from '@/api/testing/localService';
import { createComposerForm, markKeyless } from '@/mail/composer/composerForm';
import { hydrateHead, hydrateText } from '@/mail/composer/hydration/hydrateComposer';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { messageApi } from '@/mail/lists/messageApi';
import type { ComposerRouteParams, ReaderRouteParams } from '@/mail/routeParams';
import type { AppState } from '@/platform/appState';
import { createSignal } from '@/platform/signal';
import { createManualClock } from '@/testing/manualClock';
import { createSharedDevice } from '@/testing/windows';
import { createToastPresenter } from '@/ui/toasts/toastPresenter';
import { createUndo, type UndoToastProps } from '@/ui/toasts/undo';
import { ACCOUNTS } from '../../../../service/testing/client';
import { releaseDraftAttachmentContent } from '../files/attachmentContent';
import { storedSenders } from '../opening/storedSenders';
import { createOutbox, type Outbox } from '../outbox';
import { provideOutbox } from '../outboxes';
import type { OutboxSurroundings } from '../surroundings';
import type { ComposerForm } from '../types';
import { getDefaultSender } from '../writing/sender';
import { windowLife } from './windowLife';

type Service = Awaited<ReturnType<typeof startLocalService>>;

/** The editor's page returns a text in its own markup. */
const passEditor = (html: string) => serialize(parseFragment(html));

/** The form that the composer shows for these parameters. */
function toForm(
  { mode, data = {}, letterId = '' }: ComposerRouteParams,
  sender: ComposerForm['selectedFrom'],
  outbox: Outbox,
): ComposerForm {
  const empty = createComposerForm(sender);
  if (!mode) return empty;
  const { form, encryption } = hydrateHead(mode, data, outbox.getPassword(letterId));
  const filled = {
    ...empty,
    ...form,
    ...hydrateText(mode, data, new Date()),
    encryption: { ...empty.encryption, ...encryption },
  };
  return { ...filled, html: passEditor(filled.html) };
}

const NEVER = new Promise<never>(() => {});
/** The answer to a request of a killed application: it never comes. */
const UNHEARD = Object.assign(NEVER, { unwrap: () => NEVER });

/**
 * An outbox with the application's own toasts, a simulated composer, and a clock that the test moves. With the `device`
 * of another desk, this is a second window there, or the next start of the application.
 */
export async function openDesk(service: Service, device?: ReturnType<typeof createSharedDevice>) {
  if (!device) {
    // A session renewal that an earlier test has left unanswered would block all requests of the account.
    abandonRenewals();
    releaseDraftAttachmentContent();
    storedSenders.clear();
    await service.reset();
  }
  const shared = device ?? createSharedDevice();
  const life = { isDead: false };
  const store = createTestStore();
  const { clock, pass } = createManualClock();
  store.dispatch(userActions.clean());
  // The account that signs in last is on screen.
  for (const login of ['bob', 'alice'] as const) {
    const { name, address, encryptedSeedPhrase } = ACCOUNTS[login];
    const userId = `u_${login}`;
    store.dispatch(
      userActions.registerAuthSession({
        userId,
        fullName: name,
        mainAddress: address,
        encryptedSeedPhrase,
        accessToken: `legacy-${userId}`,
      }),
    );
  }
  await store.dispatch(mailboxApi.endpoints.getMailboxes.initiate({ mailbox: '' }));
  await store.dispatch(aliasApi.endpoints.getAliases.initiate(undefined, ASK_SERVICE));
  // Tells the newest date that the service has given: what arrives later may be a lost letter.
  await store.dispatch(
    messageApi.endpoints.getMessages.initiate({ mailbox: 'alice-inbox', params: '' }, ASK_SERVICE),
  );

  const appState = createSignal<AppState>('active');
  const toasts = createToastPresenter(clock);
  const said: string[] = [];
  let undo: UndoToastProps | null = null;
  const offers = createUndo(toasts, clock, (props) => {
    undo = props;
    return props.title;
  });
  const say = (text: string) => {
    said.push(text);
    toasts.show(() => text);
  };
  const opened: ReaderRouteParams[] = [];

  const sent = vi.fn();
  let views: (() => void)[] = [];

  const window = shared.openWindow();
  const connectivity = createSignal(true);
  const app: OutboxSurroundings = {
    getState: store.getState,
    dispatch: ((action: Parameters<typeof store.dispatch>[0]) => {
      if (!life.isDead) return windowLife.run(life, () => store.dispatch(action));
      // All windows share this process. None may wait for a download that a dead one has begun.
      queueMicrotask(releaseDraftAttachmentContent);
      return UNHEARD;
    }) as typeof store.dispatch,
    records: window.openRecordStore('letters'),
    windows: window,
    connectivity,
    clock,
    retryClock: clock,
    appState,
    findSensitiveContent: async (letter) =>
      (await desk.judge(letter)) ? { subject: false, message: true } : null,
    offerUndo: offers.offer,
    commitUndo: offers.commitOpen,
    isUndoOpen: offers.isOpen,
    isLockBeingSetUp: () => desk.isLockBeingSetUp,
    showError: say,
    showSuccess: say,
    showInfo: say,
    showProgress: (text) => {
      const toast = toasts.keep(() => text);
      return () => toasts.dismiss(toast);
    },
    offerLetter: say,
    showSent: (text, onView) => {
      views = [onView];
      say(text);
    },
    feel: () => {},
    canOpenComposer: () => !desk.screen,
    openComposer: (params) => {
      if (desk.screen) return false;
      desk.compose({}, params);
      return true;
    },
    openReader: (params) => opened.push(params),
    onSent: sent,
  };
  const outbox = provideOutbox(store, createOutbox(app));

  const desk = {
    store,
    app,
    outbox,
    connectivity,
    pass,
    appState,
    said,
    toasts,
    sent,
    opened,
    /** How long a composer takes until it shows the text of a stored letter. */
    openingMs: 0,
    /** How many composers have opened. So a test notices if another one has opened while it was waiting. */
    composers: 0,
    /** The application asks for a new PIN. */
    isLockBeingSetUp: false,
    /** Whether the service finds sensitive content in a letter. */
    judge: async (_letter: ComposerForm): Promise<boolean> => false,
    /** The composer on screen. */
    screen: null as ReturnType<typeof createScreen> | null,
    compose(written: Partial<ComposerForm>, params: ComposerRouteParams = { mode: 'new' }) {
      const screen = createScreen(written, params);
      desk.composers += 1;
      desk.screen = screen;
      return screen;
    },
    /** Shared by all windows, and by the next start. */
    device: shared,
    /** Kills the window or the whole application. Requests that have left may still arrive. */
    die(): void {
      life.isDead = true;
      window.die();
      // All windows share this process, but not what they have read.
      releaseDraftAttachmentContent();
    },
    undo: () => undo?.onUndo(),
    view: () => views.at(-1)?.(),
    /** Lets time pass until no timer is left. It stands still while a request is running, so that none times out. */
    async finish() {
      for (let quietTurns = 0; quietTurns < 10; quietTurns += 1) {
        await service.finishRequests();
        // All quiet turns together last longer than any timer.
        if (pass(10_000)) quietTurns = 0;
        // Letters are encrypted in steps, with timers between them.
        await new Promise((resolve) => setTimeout(resolve, 5));
      }
    },
  };

  function createScreen(written: Partial<ComposerForm>, params: ComposerRouteParams) {
    const form: ComposerForm = { ...toForm(params, getDefaultSender(store.getState()), outbox), ...written };
    const screen = {
      form,
      params,
      isOpen: false,
      isAskedForPassword: false,
      isWarned: false,
      /** What was typed and hasn't reached the form. */
      unreported: {} as Partial<ComposerForm>,
      change(change: Partial<ComposerForm>) {
        screen.form = { ...screen.form, ...change };
        letter.update(screen.form);
      },
      send: () => letter.handleSend(),
      /** Sends after the warning of sensitive content. */
      sendOpenly: () => letter.handleSend(true),
      close() {
        letter.close();
        leave();
      },
    };
    const leave = () => {
      stopOpening();
      if (desk.screen === screen) desk.screen = null;
    };
    const open = () => {
      screen.isOpen = true;
      letter.update(form);
    };
    const letter = outbox.write(params, () => ({
      finishTyping: async () => screen.unreported,
      change: async (change) => screen.change(change(screen.form)),
      settleSender: async () => ({ change: (form) => ({ ...form, undecided: undefined }) }),
      askAboutSender: () => {},
      warn: () => {
        screen.isWarned = true;
      },
      markKeyless: (addresses) => screen.change(markKeyless(screen.form, addresses)),
      askAccountPassword: () => {
        screen.isAskedForPassword = true;
      },
      onSendingChange: () => {},
      leave,
    }));
    let stopOpening = () => {};
    if (params.mode === 'new' || desk.openingMs === 0) open();
    else stopOpening = clock.after(desk.openingMs, open);
    return screen;
  }

  onTestFinished(() => {
    desk.screen?.close();
  });
  return desk;
}

export type Desk = Awaited<ReturnType<typeof openDesk>>;
