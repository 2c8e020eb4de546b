export {
  describeGateFailure,
  describeIdentityError,
  describeSensitiveFailure,
  formatRetryWait,
  IDENTITY_FAILURE_CODE,
  SensitiveActionError,
  type SensitiveFailureReason,
} from './failures';
export { runSensitiveAction, solveChallenge } from './gate';
export { parseIdentityRejection } from './rejection';
