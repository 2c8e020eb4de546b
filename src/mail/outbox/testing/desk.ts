import { parseFragment, serialize } from 'parse5';
import { onTestFinished, vi } from 'vitest';
import { userActions } from '@/accounts/authSlice';
import { aliasApi } from '@/addresses/aliases/aliasApi';
import { ANEW } from '@/api/anew';
import { abandonRenewals } from '@/api/session';
import { createTestStore } from '@/api/testing/createTestStore';
import type { startLocalService } from '@/api/testing/localService';
import { createComposerForm, markKeyless } from '@/mail/composer/composerForm';
import { hydrateHead, hydrateText } from '@/mail/composer/hydration/hydrateComposer';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import type { ComposerForm } from '@/mail/outbox/types';
import type { ComposerRouteParams, ReaderRouteParams } from '@/mail/routeParams';
import type { AppState } from '@/platform/appState';
import { createSignal } from '@/platform/signal';
import { createManualClock } from '@/testing/manualClock';
import { createSharedDevice } from '@/testing/windows';
import { createToastPresenter } from '@/ui/toasts/toastPresenter';
import { createUndo, type UndoToastProps } from '@/ui/toasts/undo';
import { ACCOUNTS } from '../../../../service/testing/client';
import { createOutbox, type Outbox } from '../outbox';
import { provideOutbox } from '../outboxes';
import type { OutboxSurroundings } from '../surroundings';
import { getDefaultSender } from '../writing/sender';

type Service = Awaited<ReturnType<typeof startLocalService>>;

/** As the editor's page hands a text back that it was given: written anew by the browser. */
const passEditor = (html: string) => serialize(parseFragment(html));

/** What the composer shows when it is opened so. */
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
/** Of a request that a dead application would have begun. */
const UNHEARD = Object.assign(NEVER, { unwrap: () => NEVER });

/**
 * Somebody at the composer, with the application's own toasts; time passes when the test says so. `device`: of another
 * desk, of which this is a second window or the next start.
 */
export async function openDesk(service: Service, device?: ReturnType<typeof createSharedDevice>) {
  if (!device) {
    // One that an earlier test left unanswered would hold up every request of the account.
    abandonRenewals();
    await service.reset();
  }
  const shared = device ?? createSharedDevice();
  let isDead = false;
  const store = createTestStore();
  const { clock, pass } = createManualClock();
  store.dispatch(userActions.clean());
  // The last one is on screen.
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
  await store.dispatch(aliasApi.endpoints.getAliases.initiate(undefined, ANEW));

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

  let answered = 0;
  /** Whether some request still waits for its answer. */
  async function isServiceBusy(): Promise<boolean> {
    const { body } = await service.dev('GET', `/requests?since=${answered}`);
    const requests: { n: number; status: number | null }[] = body;
    const open = requests.find(({ status }) => status === null);
    answered = open ? open.n - 1 : (requests.at(-1)?.n ?? answered);
    return open !== undefined;
  }
  const sent = vi.fn();
  let views: (() => void)[] = [];

  const window = shared.openWindow();
  const connectivity = createSignal(true);
  const app: OutboxSurroundings = {
    getState: store.getState,
    dispatch: ((action: Parameters<typeof store.dispatch>[0]) =>
      isDead ? UNHEARD : store.dispatch(action)) as typeof store.dispatch,
    records: window.openRecordStore('letters'),
    windows: window,
    connectivity,
    clock,
    appState,
    offerUndo: offers.offer,
    commitUndo: offers.commitOpen,
    isUndoOpen: offers.isOpen,
    showError: say,
    showSuccess: say,
    showInfo: say,
    showProgress: () => () => {},
    offerLetter: say,
    showSent: (text, onView) => {
      views = [onView];
      say(text);
    },
    feel: () => {},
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
    isServiceBusy,
    appState,
    said,
    sent,
    opened,
    /** How long a screen comes in before it shows a letter that was there before. */
    openingMs: 0,
    /** How many composers there have been: whoever waits to open one sees whether another came first. */
    composers: 0,
    /** What the service says of a letter's words: whether it gives something away. */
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
    /** The window, or the whole application, ends without a word. What is on its way to the service may still arrive. */
    die(): void {
      isDead = true;
      window.die();
    },
    undo: () => undo?.onUndo(),
    view: () => views.at(-1)?.(),
    /** Time goes by until nobody waits for it. It stands still while the service works: no patience is tried here. */
    async finish() {
      for (let quietTurns = 0; quietTurns < 10; quietTurns += 1) {
        // Longer than anybody waits, all turns together.
        if ((await isServiceBusy()) || pass(10_000)) quietTurns = 0;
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
      /** What was typed and hasn't reached the form. */
      unreported: {} as Partial<ComposerForm>,
      change(change: Partial<ComposerForm>) {
        screen.form = { ...screen.form, ...change };
        letter.update(screen.form);
      },
      send: () => letter.handleSend(),
      /** Its writer was told what it gives away. */
      sendOpenly: () => letter.handleSend(true),
      stopSending: () => letter.stopSending(),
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
    const letter = outbox.write(params, {
      finishTyping: async () => screen.unreported,
      getReady: async () => true,
      markKeyless: (addresses) => screen.change(markKeyless(screen.form, addresses)),
      askAboutSensitiveContent: (letter) => desk.judge(letter),
      askAccountPassword: () => {
        screen.isAskedForPassword = true;
      },
      onSendingChange: () => {},
      leave,
    });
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
