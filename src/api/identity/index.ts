export {
  describeGateFailure,
  describeIdentityError,
  describeSensitiveFailure,
  formatRetryWait,
  IDENTITY_FAILURE_CODE,
  SensitiveActionError,
} from './failures';
export { runSensitiveAction, solveChallenge } from './gate';
export { parseIdentityRejection } from './rejection';
