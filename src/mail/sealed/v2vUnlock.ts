/** The sheets that ask for the account password. Only one of them is open at a time. */
interface UnlockStage {
  /** Asks for fingerprint or PIN. On a device without them, the prompt asks for the password at once. */
  openPrompt: () => void;
  closePrompt: () => void;
  openPasswordStep: () => void;
  closePasswordStep: () => void;
  /** Lets a user who has forgotten the account password set a new one. */
  openRecovery: () => void;
  /** The account password as the device holds it. */
  getStoredPassword: () => string | null;
  onPasswordVerified: (password: string) => void;
  onCancel: () => void;
}

/** Which sheet is open. `leaving`: the password sheet is closing, and `next` runs when it has closed. */
type Phase = { at: 'closed' | 'prompt' | 'password' | 'recovery' } | { at: 'leaving'; next: () => void };

/**
 * Asks for the account password and reports exactly once: the password, or that the user gave up. A sheet closes by a
 * swipe of the user, or because the next one opens; only the swipe counts as giving up.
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
  /** `next` runs when the password sheet has closed. */
  const leavePasswordStep = (next: () => void) => {
    phase = { at: 'leaving', next };
    stage.closePasswordStep();
  };

  return {
    present() {
      phase = { at: 'prompt' };
      stage.openPrompt();
    },
    /** The caller closes all that is open. */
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
    /** The user continues the recovery by email, in another screen. */
    leftForEmailRecovery: () => end(stage.onCancel),
    recoveryClosed() {
      if (phase.at !== 'recovery') return;
      if (isRecovered) handOutStored();
      else askForPassword();
    },
  };
}
