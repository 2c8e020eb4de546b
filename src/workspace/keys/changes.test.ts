/*
 * Runs the shared table of change tests against a local service for one change, the owner's upload
 * of the organisation's escrow key. The entry gives the table the request to watch, how to make
 * the change here and how to make it from another device.
 */
import { vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import type { UserProfile } from '@/accounts/types';
import { testChanges } from '@/api/testing/changeTable';
import { ACCOUNTS } from '../../../service/testing/client';
import { buildWorkspaceEscrowUpload, uploadOwnerWorkspaceEscrow } from './escrowUpload';

const { phrase, password } = ACCOUNTS.olivia;
const PATH = '/v1/workspaces/ws_1/escrow';

testChanges(service, {
  'the organisation’s key': {
    login: 'olivia',
    method: 'PUT',
    path: `${PATH}$`,
    change: ({ dispatch }) => dispatch(uploadOwnerWorkspaceEscrow(password)),
    // Builds the body from the seed phrase directly, since the other device has no store to
    // dispatch to.
    elsewhere: async (device) =>
      device.send('PUT', PATH, { body: await buildWorkspaceEscrowUpload(phrase, 'ws_1') }),
    shown: ({ user }) => user.data?.escrowSeeds,
    held: ({ profile }: { profile: UserProfile }) => profile.escrowSeeds,
  },
});
