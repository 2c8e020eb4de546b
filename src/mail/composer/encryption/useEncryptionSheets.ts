/*
 * Runs the choice of a letter's encryption as a chain of bottom sheets and hands the caller the
 * openers and the sheets' props. A choice in the types sheet goes through select, which either
 * applies standard encryption or moves on to a password step. The two password ways change the
 * letter's state only once a password is at hand, through enable or setMailPassword. Settings
 * typed for the mail password wait in typed while the calendar is open. The sheets are driven
 * through shared refs, so they must be mounted before they are presented.
 */
import { createRef, useState } from 'react';
import { useStore } from 'react-redux';
import { guardAccount } from '@/accounts/accountGuard';
import { analytics } from '@/analytics';
import { securitySelectors, useBiometry } from '@/auth/lock';
import { listAttached } from '@/mail/outbox/files/textPictures';
import { MIN_EXPIRY_MS } from '@/mail/outbox/sending/sendForm';
import type {
  ComposerForm,
  EncryptionState,
  EncryptionTypeLabel,
  PasswordEncryptionSettings,
} from '@/mail/outbox/types';
import { getWriterId } from '@/mail/outbox/writerId';
import type { StoreState } from '@/store/state';
import type { DatePickerHandle } from '@/ui/datePicker';
import { useOnDemand, useStableCallback } from '@/ui/hooks';
import type { BottomSheetHandle } from '@/ui/sheets';
import { showErrorToast, showSecureIsEnabledToast } from '@/ui/toasts';
import { applyPasswordSettings, chooseStandard, enableSecureMode, raiseExpiration } from './encryptionState';
import { getEncryptionAnalyticsMethod } from './encryptionTypes';
import { getDefaultExpiration } from './passwordSettings';

const ATTACHMENTS_OBSTACLE =
  'You can only send encrypted messages without any attachment. Please remove it first.';

interface EncryptionSheetsOptions {
  form: ComposerForm;
  setEncryption: (change: (state: EncryptionState) => EncryptionState) => void;
  /** Takes the focus from the letter's text and closes the keyboard. */
  stopTyping: () => void;
}

/** Opens the sheets in which the user chooses how the letter is encrypted, one after the other. */
export function useEncryptionSheets({ form, setEncryption, stopTyping }: EncryptionSheetsOptions) {
  const store = useStore<StoreState>();
  const { authenticateWithBiometry } = useBiometry();
  // Built once and kept in state, so the refs are the same objects in each render and callbacks
  // that resume after an await still reach the sheets.
  const [handles] = useState(() => ({
    types: createRef<BottomSheetHandle>(),
    info: createRef<BottomSheetHandle>(),
    accountPassword: createRef<BottomSheetHandle>(),
    mailPassword: createRef<BottomSheetHandle>(),
    calendar: createRef<DatePickerHandle>(),
  }));
  const { types, info, accountPassword, mailPassword, calendar } = handles;
  const [isMounted, mountSheets] = useOnDemand();
  /**
   * What the user typed before opening the calendar. It applies to the letter only after the user confirms the sheet.
   */
  const [typed, setTyped] = useState<PasswordEncryptionSettings | null>(null);
  const [earliestExpiration, setEarliestExpiration] = useState(() => new Date());
  const [defaultExpiration] = useState(() => getDefaultExpiration());
  const { encryption } = form;

  const log = (label: EncryptionTypeLabel, previous?: EncryptionTypeLabel) =>
    analytics.logEncryptionMethodSelected({
      userId: getWriterId(store.getState()),
      method: getEncryptionAnalyticsMethod(label),
      ...(previous && { previousMethod: getEncryptionAnalyticsMethod(previous) }),
    });

  const openTypes = useStableCallback(async () => {
    if (encryption.isLocked) return;
    stopTyping();
    await mountSheets();
    void types.current?.present();
  });

  const enable = (password: string) => {
    log('Vorlix encryption', encryption.encryptionType);
    setEncryption((state) => enableSecureMode(state, password));
    void accountPassword.current?.dismiss();
    showSecureIsEnabledToast('Secure mode is enabled');
  };

  /** Asks for the account password. Send calls it too, for user-to-user mail that still lacks the password. */
  const askAccountPassword = useStableCallback(async () => {
    stopTyping();
    await mountSheets();
    await types.current?.dismiss();
    // Read from the store after the awaits, so the password and lock settings are those of this
    // moment and not of the last render.
    const { user, security } = store.getState();
    if (securitySelectors.canUseBiometry({ security }) && user.password) {
      // Taken before the prompt, which can stay open for long. If the guard is no longer current
      // afterwards or the sheet is gone, nothing happens; a prompt that merely fails leads to the
      // password sheet below.
      const guard = guardAccount(store.getState);
      const { success } = await authenticateWithBiometry('Confirm access for encryption');
      if (!accountPassword.current || !guard.isCurrent()) return;
      if (success) return enable(user.password);
    }
    void accountPassword.current?.present();
  });

  // Returns true if the choice was refused, after closing the types sheet and showing the toast,
  // so callers need only stop.
  const refuseAttachments = (): boolean => {
    if (listAttached(form.attachments).length === 0) return false;
    void types.current?.dismiss();
    showErrorToast(ATTACHMENTS_OBSTACLE);
    return true;
  };

  /** Opens the sheet for the mail password. If one is set already, the user can change password, hint and date. */
  const askMailPassword = useStableCallback(async () => {
    if (encryption.isLocked || refuseAttachments()) return;
    await types.current?.dismiss();
    await mountSheets();
    void mailPassword.current?.present();
  });

  const select = useStableCallback(async (label: EncryptionTypeLabel) => {
    const isPassword = label === 'Encrypt by password';
    // The lock is tested first, so a locked letter shows no attachment toast, and both tests come
    // before the log, so a refused choice isn't counted.
    if (encryption.isLocked || (isPassword && refuseAttachments())) return;
    log(label, label === encryption.encryptionType ? undefined : encryption.encryptionType);
    if (isPassword) return askMailPassword();
    if (label === 'Vorlix encryption') return askAccountPassword();
    await types.current?.dismiss();
    setEncryption(chooseStandard);
  });

  /** Closes one sheet and opens the next. */
  const follow = async (from: BottomSheetHandle | DatePickerHandle | null, to: typeof types) => {
    // Waits until the first sheet is closed, so that two are not open together. The target is
    // passed as a ref and read after the wait.
    await from?.dismiss();
    void to.current?.present();
  };

  const setMailPassword = useStableCallback((settings: PasswordEncryptionSettings) => {
    log('Encrypt by password', encryption.encryptionType);
    setEncryption((state) => applyPasswordSettings(state, settings));
    setTyped(null);
    void mailPassword.current?.dismiss();
  });

  const openCalendar = useStableCallback(async (settings: PasswordEncryptionSettings) => {
    setTyped(settings);
    // Computed at each opening, since a bound from an earlier opening would lie too close to now
    // or in the past.
    setEarliestExpiration(new Date(Date.now() + MIN_EXPIRY_MS));
    await mailPassword.current?.dismiss();
    calendar.current?.present();
  });

  const setExpiration = useStableCallback((iso: string) => {
    // The clock is read again because time has passed while the calendar was open. If typed was
    // cleared meanwhile, it stays null and the date is dropped.
    setTyped((settings) => settings && { ...settings, expiration: raiseExpiration(iso, Date.now()) });
    void follow(calendar.current, mailPassword);
  });

  const forgetTyped = (next: () => void) => () => {
    setTyped(null);
    next();
  };

  // Settings in typed win over those saved in the letter, and an empty expiration gives way to the
  // default. Some handlers are made by hooks inside this object, so no early return may come
  // before it.
  return {
    openTypes,
    askAccountPassword,
    askMailPassword,
    isMounted,
    /** The props of `EncryptionSheets`. */
    sheets: {
      handles,
      encryption,
      passwordSettings: typed ?? encryption.passwordSettings,
      earliestExpiration,
      initialExpiration: typed?.expiration || defaultExpiration,
      select,
      openInfo: useStableCallback(() => void follow(types.current, info)),
      goBack: useStableCallback((from: BottomSheetHandle | null) => void follow(from, types)),
      proveAccountPassword: useStableCallback(enable),
      setMailPassword,
      cancelMailPassword: useStableCallback(forgetTyped(() => void mailPassword.current?.dismiss())),
      leaveMailPassword: useStableCallback(forgetTyped(() => void follow(mailPassword.current, types))),
      openCalendar,
      setExpiration,
    },
  };
}
