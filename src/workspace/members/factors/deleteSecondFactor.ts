import type { AccountGuard } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import { openSeedPhrase, SEED_SIGNATURE_ACTIONS, type SeedSignedBody, signSeedAction } from '@/accounts/keys';
import { type ChangeEnd, carryOut, type KnownEnd, notSent, readEnd } from '@/api/changes';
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

interface Refusal {
  message: string;
  /** The password stored on the device no longer decrypts the seed phrase. */
  isPasswordStale?: boolean;
}

const { deleteMemberSecurityKey, deleteMemberTotp } = enterpriseApi.endpoints;
const UNTRACKED = { track: false };
/** Decrypting and signing block the thread: lets the spinner appear first. */
const FEEDBACK_FIRST_MS = 50;

const hasFactor = (member: WorkspaceMemberRecord | undefined, target: SecondFactorTarget): boolean =>
  target.kind === 'key'
    ? (member?.webauthnKeys ?? []).some(({ id }) => id === target.keyId)
    : hasMemberTotp(member?.configuredSecondFactorType);

const fail = (error: Refusal) => ({ kind: 'failed', error }) as const;

/** Null if signing fails. The error is dropped, as it might contain the phrase. */
const sign = (seed: string, memberId: string, target: SecondFactorTarget): Promise<SeedSignedBody | null> =>
  signSeedAction(
    target.kind === 'key'
      ? { seed, action: SEED_SIGNATURE_ACTIONS.MEMBER_SECURITY_KEY_DELETE, targetId: target.keyId }
      : { seed, action: SEED_SIGNATURE_ACTIONS.MEMBER_TOTP_DELETE, targetId: memberId },
  ).catch(() => null);

/**
 * Deletes a member's second factor. The request is signed with the owner's seed phrase, which the password decrypts for
 * this purpose only. Answers the text for the user.
 */
export const deleteSecondFactor =
  (wish: {
    memberId: string;
    target: SecondFactorTarget;
    password: string;
    guard: AccountGuard;
  }): AppThunk<Promise<ChangeEnd<string, Refusal>>> =>
  async (dispatch, getState) => {
    const { memberId, target, password, guard } = wish;
    await new Promise((resolve) => setTimeout(resolve, FEEDBACK_FIRST_MS));
    if (!guard.isCurrent()) return { kind: 'left' };
    const { phrases } = getState().user;
    if (!phrases) return fail({ message: MEMBER_SECOND_FACTOR_COPY.missingSeed });
    const seed = openSeedPhrase(phrases, password);
    if (seed === null) {
      dispatch(userActions.clearPassword());
      return fail({ message: MEMBER_SECOND_FACTOR_COPY.missingSeed, isPasswordStale: true });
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
    return readEnd(end, (known): KnownEnd<string, Refusal> => {
      if (known.kind === 'failed') {
        const { tone, message } = getSecondFactorDeleteError(known.error);
        return tone === 'success' ? { kind: 'done', answer: message } : fail({ message });
      }
      if (known.kind !== 'done') return known;
      const { keyDeleted, totpDeleted } = MEMBER_SECOND_FACTOR_COPY;
      return { kind: 'done', answer: target.kind === 'key' ? keyDeleted : totpDeleted };
    });
  };
