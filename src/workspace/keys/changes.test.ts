import { vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import type { UserProfile } from '@/accounts/types';
import type { ChangeEnd, KnownEnd } from '@/api/changes';
import { testChanges } from '@/api/testing/changeTable';
import { ACCOUNTS } from '../../../service/testing/client';
import {
  buildWorkspaceEscrowUpload,
  type EscrowUploadOutcome,
  uploadOwnerWorkspaceEscrow,
} from './escrowUpload';

const { phrase, password } = ACCOUNTS.olivia;
const PATH = '/v1/workspaces/ws_1/escrow';
const error = { status: 0 };

/** The owner reads only of her own upload that it was made. */
function toEnd(outcome: EscrowUploadOutcome): ChangeEnd {
  if (outcome.status === 'unknown') {
    return { kind: 'unknown', error, known: outcome.known.then(toEnd) as Promise<KnownEnd> };
  }
  if (outcome.status === 'aborted') return { kind: 'left' };
  return outcome.status === 'uploaded' ? { kind: 'done' } : { kind: 'failed', error };
}

testChanges(service, {
  'the organisation’s key': {
    login: 'olivia',
    method: 'PUT',
    path: `${PATH}$`,
    change: async ({ dispatch }) => toEnd(await dispatch(uploadOwnerWorkspaceEscrow(password))),
    elsewhere: async (device) =>
      device.send('PUT', PATH, { body: await buildWorkspaceEscrowUpload(phrase, 'ws_1') }),
    shown: ({ user }) => user.data?.escrowSeeds,
    held: ({ profile }: { profile: UserProfile }) => profile.escrowSeeds,
  },
});
