import type { AccountGuard } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import { openSeedPhrase, SEED_SIGNATURE_ACTIONS, type SeedSignedBody, signSeedAction } from '@/accounts/keys';
import { carryOut, notSent, readEnd } from '@/api/changes';
import type { AppThunk } from '@/store/state';
import { enterpriseApi } from '../../enterpriseApi';
import type { WorkspaceMemberRecord } from '../../types';
import { askMember, subjectOf } from '../memberChanges';
import {
  getSecondFactorDeleteError,
  hasMemberTotp,
  MEMBER_SECOND_FACTOR_COPY,
  type SecondFactorTarget,
} from './secondFactors';

type SecondFactorDeletion =
  | { kind: 'ended'; tone: 'success' | 'error'; message: string }
  /** The password stored on the device no longer decrypts the seed phrase. */
  | { kind: 'stale-password' }
  /** Another account became active. */
  | { kind: 'left' }
  /** The answer was lost and the service can't be reached; `known` resolves once it can. */
  | { kind: 'unknown'; known: Promise<SecondFactorDeletion> };

const { deleteMemberSecurityKey, deleteMemberTotp } = enterpriseApi.endpoints;
const UNTRACKED = { track: false };
/** Decrypting and signing block the thread: lets the spinner appear first. */
const FEEDBACK_FIRST_MS = 50;

const hasFactor = (member: WorkspaceMemberRecord | undefined, target: SecondFactorTarget): boolean =>
  target.kind === 'key'
    ? (member?.webauthnKeys ?? []).some(({ id }) => id === target.keyId)
    : hasMemberTotp(member?.configuredSecondFactorType);

const fail = (message: string): SecondFactorDeletion => ({ kind: 'ended', tone: 'error', message });

/** Null if signing fails. The error is dropped, as it might contain the phrase. */
const sign = (seed: string, memberId: string, target: SecondFactorTarget): Promise<SeedSignedBody | null> =>
  signSeedAction(
    target.kind === 'key'
      ? { seed, action: SEED_SIGNATURE_ACTIONS.MEMBER_SECURITY_KEY_DELETE, targetId: target.keyId }
      : { seed, action: SEED_SIGNATURE_ACTIONS.MEMBER_TOTP_DELETE, targetId: memberId },
  ).catch(() => null);

/**
 * Deletes a member's second factor. The request is signed with the owner's seed phrase, which the password decrypts for
 * this purpose only.
 */
export const deleteSecondFactor =
  (wish: {
    memberId: string;
    target: SecondFactorTarget;
    password: string;
    guard: AccountGuard;
  }): AppThunk<Promise<SecondFactorDeletion>> =>
  async (dispatch, getState) => {
    const { memberId, target, password, guard } = wish;
    await new Promise((resolve) => setTimeout(resolve, FEEDBACK_FIRST_MS));
    if (!guard.isCurrent()) return { kind: 'left' };
    const { phrases } = getState().user;
    if (!phrases) return fail(MEMBER_SECOND_FACTOR_COPY.missingSeed);
    const seed = openSeedPhrase(phrases, password);
    if (seed === null) {
      dispatch(userActions.clearPassword());
      return { kind: 'stale-password' };
    }

    if (!guard.isCurrent()) return { kind: 'left' };
    const end = await carryOut<unknown>({
      subjects: [subjectOf(memberId)],
      guard,
      // A signature expires after minutes, so it is made right before the request leaves.
      send: async () => {
        const proof = await sign(seed, memberId, target);
        if (!proof) return notSent(MEMBER_SECOND_FACTOR_COPY.failed);
        return dispatch(
          target.kind === 'key'
            ? deleteMemberSecurityKey.initiate({ memberId, keyId: target.keyId, ...proof }, UNTRACKED)
            : deleteMemberTotp.initiate({ memberId, ...proof }, UNTRACKED),
        );
      },
      holds: async () => {
        const member = await dispatch(askMember(memberId));
        return member === null ? null : !hasFactor(member, target);
      },
    });
    return readEnd(end, (known): SecondFactorDeletion => {
      if (known.kind === 'left') return known;
      if (known.kind === 'failed') return { kind: 'ended', ...getSecondFactorDeleteError(known.error) };
      const { keyDeleted, totpDeleted } = MEMBER_SECOND_FACTOR_COPY;
      return { kind: 'ended', tone: 'success', message: target.kind === 'key' ? keyDeleted : totpDeleted };
    });
  };
