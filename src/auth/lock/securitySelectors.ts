import { userSelectors } from '@/accounts/userSelectors';
import type { StoreState } from '@/store/state';
import type { SecurityState } from '../types';

const MAX_WRONG_PINS = 3;

type WithSecurity = { security: SecurityState };

const isPinSet = ({ security }: WithSecurity): boolean => !!security.pinCode;

const isSecurityRequired = ({ security }: WithSecurity): boolean =>
  !!security.pinCode && !security.isPinChecked && !security.isInSetupProcess && !security.isSecurityOptional;

export const securitySelectors = {
  isPinSet,
  isPinEnabled: isPinSet,
  hasAnySecurity: isPinSet,
  /** The stored verifier. `matchesPinVerifier` compares a typed PIN with it. */
  getPinCode: ({ security }: WithSecurity) => security.pinCode,
  isPinChecked: ({ security }: WithSecurity) => security.isPinChecked,
  isSecurityOptional: ({ security }: WithSecurity) => security.isSecurityOptional,
  isBiometryEnabled: ({ security }: WithSecurity) => security.biometryEnabled,
  getBiometryType: ({ security }: WithSecurity) => security.biometryType,
  isBiometryAvailable: ({ security }: WithSecurity) => security.biometryAvailable,
  getLockTime: ({ security }: WithSecurity) => security.lockTime,
  getFailedAttempts: ({ security }: WithSecurity) => security.failedAttempts,
  getVerificationFailedAttempts: ({ security }: WithSecurity) => security.verificationFailedAttempts,
  /**
   * True after too many wrong PINs typed to confirm an action. Until the user unlocks the application or gives the
   * right password, only a password is accepted. Otherwise someone who finds the phone unlocked could try all PINs.
   */
  isPinSpent: ({ security }: WithSecurity): boolean => security.verificationFailedAttempts >= MAX_WRONG_PINS,
  isBlocked: ({ security }: WithSecurity) => security.isBlocked,
  getBlockUntil: ({ security }: WithSecurity) => security.blockUntil,
  isInSetupProcess: ({ security }: WithSecurity) => security.isInSetupProcess,
  isSecuritySetupCompleted: ({ security }: WithSecurity) => security.isSecuritySetupCompleted,
  isSecurityRequired,
  /** The lock page is shown, which asks for the PIN or says that too many wrong ones were typed. */
  isLockShown: (state: WithSecurity): boolean => isSecurityRequired(state) || state.security.isBlocked,
  canUseBiometry: ({ security }: WithSecurity): boolean =>
    !!security.pinCode &&
    security.biometryEnabled &&
    security.biometryAvailable &&
    security.biometryType !== null,
  shouldUsePinOnly: ({ security }: WithSecurity): boolean => !!security.pinCode && !security.biometryEnabled,
};

/** An account is signed in and the application is unlocked, so background work can begin. */
export const selectIsOpen = (state: Pick<StoreState, 'user' | 'security'>): boolean =>
  userSelectors.isAuthenticated(state) && securitySelectors.isPinChecked(state);
