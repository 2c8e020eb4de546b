/** What the unlocking of user-to-user mail shows, one thing at a time. */
export interface UnlockStage {
  /** Finger or PIN, where the device has them; else the password is asked for at once. */
  openPrompt: () => void;
  closePrompt: () => void;
  openPasswordStep: () => void;
  closePasswordStep: () => void;
  /** For somebody who has forgotten the account password. */
  openRecovery: () => void;
  /** The account password as the device holds it. */
  getStoredPassword: () => string | null;
  onPasswordVerified: (password: string) => void;
  onCancel: () => void;
}

/** What the presentation waits for. Once the outcome is settled, only the password step has still to close. */
type Phase = { at: 'closed' | 'prompt' | 'password' | 'recovery' } | { at: 'leaving'; next: () => void };

/**
 * Leads from the request for the account password to exactly one report: the password, or that the user gave up. Steps
 * that close by themselves, by a swipe or because another one opens, are told apart here.
 */
export function createV2VUnlock(stage: UnlockStage) {
  let phase: Phase = { at: 'closed' };
  let isRecovered = false;

  const end = (report: () => void) => {
    phase = { at: 'closed' };
    report();
  };
  const askForPassword = () => {
    phase = { at: 'password' };
    stage.openPasswordStep();
  };
  const handOutStored = () => {
    const password = stage.getStoredPassword();
    if (password) end(() => stage.onPasswordVerified(password));
    else askForPassword();
  };
  const recover = () => {
    isRecovered = false;
    phase = { at: 'recovery' };
    stage.openRecovery();
  };
  /** The next thing happens when the step has gone. */
  const leavePasswordStep = (next: () => void) => {
    phase = { at: 'leaving', next };
    stage.closePasswordStep();
  };

  return {
    present() {
      phase = { at: 'prompt' };
      stage.openPrompt();
    },
    /** The opener takes everything away. */
    dismiss() {
      if (phase.at === 'prompt') stage.closePrompt();
      if (phase.at === 'password') stage.closePasswordStep();
      else if (phase.at !== 'leaving') phase = { at: 'closed' };
    },

    promptProved: handOutStored,
    promptAskedForPassword: askForPassword,
    promptCancelled: () => end(stage.onCancel),
    promptForgotPassword: recover,

    passwordProved: (password: string) =>
      leavePasswordStep(() => end(() => stage.onPasswordVerified(password))),
    passwordForgotten: () => leavePasswordStep(recover),
    passwordStepClosed() {
      if (phase.at === 'leaving') phase.next();
      else if (phase.at === 'password') end(stage.onCancel);
    },

    recovered() {
      isRecovered = true;
    },
    /** The recovery goes on in a screen of its own. */
    leftForEmailRecovery: () => end(stage.onCancel),
    recoveryClosed() {
      if (phase.at !== 'recovery') return;
      if (isRecovered) handOutStored();
      else askForPassword();
    },
  };
}

export type V2VUnlock = ReturnType<typeof createV2VUnlock>;
