/*
 * Turns what happens in the application into named analytics events. The public methods shape
 * their arguments, mostly through `toEventParams`, and all end in `logEvent`, which adds the time,
 * removes the user's id and decides whether the event goes out. That decision rests on two flags:
 * one set by `init`, the other switched by `logAppOpen` and `logAppBackground`. One instance is
 * shared, so these flags hold for every caller.
 */
import { type AnalyticsParams, logAnalyticsEvent, setAnalyticsEnabled } from '@/platform/analytics';
import { toBiometryType, toEventParams } from './eventParams';
import { AnalyticsEvent } from './events';

/** Callers may pass the user's id. It is never sent. */
type ByUser = { userId?: string | null };

/**
 * Events about a message go through `logMessageEvent`, which turns a numeric id into text.
 */
type AboutMessage = { messageId: string | number; source: string };

type Biometry = string | null | undefined;

/**
 * Reports how the application is used. Events are dropped, not queued, until `init` has succeeded and while the
 * application is in the background. No method ever throws.
 */
export class AnalyticsService {
  /**
   * Filled by the first construction and returned by later ones.
   */
  static instance: AnalyticsService | undefined;

  isFirebaseInitialized = false;
  isAppInBackground = false;

  /**
   * An object returned from a constructor takes the place of the new one, so `new
   * AnalyticsService()` gives the first instance from the second call on. The field initialisers
   * run on the discarded object, so the flags of the shared one are not reset.
   */
  constructor() {
    // biome-ignore lint/correctness/noConstructorReturn: two services would disagree on what is in the background
    if (AnalyticsService.instance) return AnalyticsService.instance;
    AnalyticsService.instance = this;
  }

  async init(): Promise<void> {
    try {
      await setAnalyticsEnabled(true);
      // Set only after the platform call has succeeded. Events logged while it is still pending
      // are dropped.
      this.isFirebaseInitialized = true;
    } catch (error) {
      // A failed repeat of `init` also stops events that an earlier success had allowed. A later
      // call may switch them on again.
      this.isFirebaseInitialized = false;
      console.error('📊 Firebase Analytics init error', error);
    }
  }

  /**
   * Works on the object it is given: the timestamp is written into it and the ids are deleted from
   * it. A caller must not pass an object it still needs unchanged.
   */
  logEvent(name: string, params: AnalyticsParams = {}): void {
    params.timestamp = Date.now();
    // Both spellings are removed, because a caller may pass parameters directly or after
    // `toEventParams`. This is the one place that all events pass, so a new method needs no
    // removal of its own if it calls `logEvent`.
    delete params.user_id;
    delete params.userId;
    // The flags are read at once, in the same call, and nobody waits for the sending. `send`
    // catches its own errors, so the ignored promise can't end in an unhandled rejection.
    if (this.isFirebaseInitialized && !this.isAppInBackground) void this.send(name, params);
  }

  private async send(name: string, params: AnalyticsParams): Promise<void> {
    try {
      await logAnalyticsEvent(name, params);
    } catch (error) {
      console.error('📊 Firebase logEvent error', error);
    }
  }

  logInstall(): void {
    this.logEvent(AnalyticsEvent.Install);
  }

  logAppOpen(): void {
    // Cleared before logging, or the opening event itself would be dropped as a background event.
    this.isAppInBackground = false;
    this.logEvent(AnalyticsEvent.AppOpen);
  }

  logAppBackground(): void {
    // The order is the reverse of `logAppOpen`: the event has to pass the check before the flag
    // closes it. A second call without an opening in between sends nothing.
    this.logEvent(AnalyticsEvent.AppBackground);
    this.isAppInBackground = true;
  }

  logStartRegistration(): void {
    this.logEvent(AnalyticsEvent.StartRegistration);
  }

  logEmailInput(): void {
    this.logEvent(AnalyticsEvent.EmailInput);
  }

  logPasswordInput(): void {
    this.logEvent(AnalyticsEvent.PasswordInput);
  }

  logRegistrationComplete(): void {
    this.logEvent(AnalyticsEvent.RegistrationComplete);
  }

  logIdentityAttest(status: string): void {
    // The platform is a fixed text and is not detected.
    this.logEvent(AnalyticsEvent.IdentityAttest, { status, platform: 'android' });
  }

  logLogin(event: ByUser): void {
    this.logEvent(AnalyticsEvent.Login, toEventParams(event));
  }

  logLogout(): void {
    this.logEvent(AnalyticsEvent.Logout);
  }

  logPasswordRecoveryStart(method: 'phrase' | 'email'): void {
    this.logEvent(AnalyticsEvent.PasswordRecoveryStart, { method });
  }

  logPasswordRecoveryComplete(method: 'phrase' | 'email'): void {
    this.logEvent(AnalyticsEvent.PasswordRecoveryComplete, { method });
  }

  logPinSetUp({ source }: { source: 'settings' | 'onboarding' }): void {
    this.logEvent(AnalyticsEvent.PinSetUp, { source });
  }

  logBiometryEnabled({ type }: { type: Biometry }): void {
    // The parameter name is written out in its final form, since this object does not pass through
    // `toEventParams`.
    this.logEvent(AnalyticsEvent.BiometryEnabled, { biometry_type: toBiometryType(type) });
  }

  logBiometryDisabled({ source }: { source: 'toggle' | 'pin_disabled' }): void {
    this.logEvent(AnalyticsEvent.BiometryDisabled, { source });
  }

  logPinVerification(event: { success: boolean; isVerification: boolean }): void {
    this.logEvent(AnalyticsEvent.PinVerification, toEventParams(event));
  }

  logBiometryVerification(event: {
    success: boolean;
    type: Biometry;
    source: 'prompt' | 'lock_screen';
  }): void {
    // The fields are picked one by one, because `type` is sent as `biometry_type` after its
    // conversion and must not appear under its own name as well.
    const { success, type, source } = event;
    this.logEvent(AnalyticsEvent.BiometryVerification, {
      success,
      biometry_type: toBiometryType(type),
      source,
    });
  }

  logEmailCompose(event: ByUser): void {
    this.logEvent(AnalyticsEvent.EmailCompose, toEventParams(event));
  }

  /**
   * Describes the message by a count and two flags. The recipients themselves are not part of the
   * event.
   */
  logEmailSent(
    event: ByUser & { recipientCount: number; hasAttachments: boolean; isEncrypted: boolean },
  ): void {
    this.logEvent(AnalyticsEvent.EmailSent, toEventParams(event));
  }

  logEmailReceived(event: ByUser & { hasAttachments: boolean; isEncrypted: boolean }): void {
    this.logEvent(AnalyticsEvent.EmailReceived, toEventParams(event));
  }

  logEmailRead(event: AboutMessage): void {
    this.logMessageEvent(AnalyticsEvent.EmailRead, event);
  }

  logEmailDelete(event: AboutMessage): void {
    this.logMessageEvent(AnalyticsEvent.EmailDelete, event);
  }

  logEmailJunk(event: AboutMessage): void {
    this.logMessageEvent(AnalyticsEvent.EmailJunk, event);
  }

  /**
   * Covers several messages at once, so it carries their number and no message id, and skips
   * `logMessageEvent`.
   */
  logEmailMove(event: { messageCount: number; targetMailboxType: string; source: string }): void {
    this.logEvent(AnalyticsEvent.EmailMove, toEventParams(event));
  }

  logEmailReply(event: { messageId: string | number; replyAll: boolean }): void {
    this.logMessageEvent(AnalyticsEvent.EmailReply, event);
  }

  logEmailForward(event: { messageId: string | number }): void {
    this.logMessageEvent(AnalyticsEvent.EmailForward, event);
  }

  logAttachmentAdd(event: ByUser & { fileType: string; fileSize: number }): void {
    this.logEvent(AnalyticsEvent.AttachmentAdd, toEventParams(event));
  }

  logAttachmentOpen(event: { fileType: string }): void {
    this.logEvent(AnalyticsEvent.AttachmentOpen, toEventParams(event));
  }

  logAttachmentDownload(event: { fileType: string }): void {
    this.logEvent(AnalyticsEvent.AttachmentDownload, toEventParams(event));
  }

  logEncryptionEnabled(event: ByUser & { encryptionType: string }): void {
    this.logEvent(AnalyticsEvent.EncryptionEnabled, toEventParams(event));
  }

  logEncryptionMethodSelected(event: ByUser & { method: string; previousMethod?: string }): void {
    // Renames `method` and keeps the rest: `{ method: 'a', previousMethod: 'b' }` becomes `{
    // encryptionMethod: 'a', previousMethod: 'b' }` before the conversion.
    const { method, ...rest } = event;
    this.logEvent(
      AnalyticsEvent.EncryptionMethodSelected,
      toEventParams({ encryptionMethod: method, ...rest }),
    );
  }

  logPasswordProtectionEnabled(event: ByUser): void {
    this.logEvent(AnalyticsEvent.PasswordProtectionEnabled, toEventParams(event));
  }

  logSettingsOpen(event: ByUser & { settingsType: string }): void {
    this.logEvent(AnalyticsEvent.SettingsOpen, toEventParams(event));
  }

  logAliasCreated(event: { aliasType: 'alias' | 'hide_my_email' }): void {
    this.logEvent(AnalyticsEvent.AliasCreated, toEventParams(event));
  }

  logAliasDeleted(event: { aliasType: 'alias' | 'hide_my_email' }): void {
    this.logEvent(AnalyticsEvent.AliasDeleted, toEventParams(event));
  }

  logAutoreplySet(event: { isEnabled: boolean; action: 'toggle' | 'save' }): void {
    this.logEvent(AnalyticsEvent.AutoreplySet, toEventParams(event));
  }

  logNotificationSettings(event: { isEnabled: boolean; source: string }): void {
    this.logEvent(AnalyticsEvent.NotificationSettings, toEventParams(event));
  }

  logSearchOpened(event: { entryPoint: string }): void {
    this.logEvent(AnalyticsEvent.SearchOpened, toEventParams(event));
  }

  logSearchPerformed(event: {
    trigger: string;
    queryLength: number;
    resultsCount: number;
    filterEmails: string;
    hasAliasFilter: boolean;
  }): void {
    // Both flags are derived here, so callers can't contradict the numbers. A length of 0 with 12
    // results gives `hasQuery` false and `hasResults` true.
    const hasQuery = event.queryLength > 0;
    const hasResults = event.resultsCount > 0;
    this.logEvent(AnalyticsEvent.SearchPerformed, toEventParams({ ...event, hasQuery, hasResults }));
  }

  logSearchResultClick(event: {
    messageId: string | number;
    position: number;
    queryLength: number;
    resultsCount: number;
  }): void {
    this.logMessageEvent(AnalyticsEvent.SearchResultClick, event);
  }

  logSearchContactClick(event: { position: number; queryLength: number }): void {
    this.logEvent(AnalyticsEvent.SearchContactClick, toEventParams(event));
  }

  logSearchHistoryClick(event: { position: number }): void {
    this.logEvent(AnalyticsEvent.SearchHistoryClick, toEventParams(event));
  }

  logSearchFilterApplied(event: { filterEmails: string; hasAliasFilter: boolean }): void {
    this.logEvent(AnalyticsEvent.SearchFilterApplied, toEventParams(event));
  }

  logSearchClosed(event: { performedCount: number; openedResult: boolean; usedFilters: boolean }): void {
    // `abandoned` is the opposite of `openedResult`, and both are sent. Filters or searches
    // performed have no influence on it.
    this.logEvent(AnalyticsEvent.SearchClosed, toEventParams({ ...event, abandoned: !event.openedResult }));
  }

  logErrorOccurred(event: ByUser & { errorType: string; errorMessage: string; screen: string }): void {
    this.logEvent(AnalyticsEvent.ErrorOccurred, toEventParams(event));
  }

  logSocketConnectError(event: { errorCount: number }): void {
    this.logEvent(AnalyticsEvent.SocketConnectError, toEventParams(event));
  }

  logVoiceToTextUsed(): void {
    this.logEvent(AnalyticsEvent.VoiceToTextUsed);
  }

  logTextToVoiceUsed(): void {
    this.logEvent(AnalyticsEvent.TextToVoiceUsed);
  }

  logWritingAssistantUsed(): void {
    this.logEvent(AnalyticsEvent.WritingAssistantUsed);
  }

  logSummarizerUsed(): void {
    this.logEvent(AnalyticsEvent.SummarizerUsed);
  }

  logPromoBanner(kind: 'shown' | 'clicked', campaignId: string): void {
    // The type allows two kinds, so whatever is not "shown" is a click.
    const name = kind === 'shown' ? AnalyticsEvent.PromoBannerShown : AnalyticsEvent.PromoBannerClicked;
    this.logEvent(name, { campaign_id: campaignId });
  }

  /** Lists hold message ids as numbers. Events need texts. */
  private logMessageEvent(
    name: string,
    event: { messageId: string | number } & Record<string, string | number | boolean>,
  ): void {
    // The text id comes after the spread and so replaces the original: 42 is sent as "42". The
    // other fields go on unchanged to `toEventParams`.
    this.logEvent(name, toEventParams({ ...event, messageId: String(event.messageId) }));
  }
}
