import { useMemo } from 'react';
import type { AttachmentAuth } from '@/attachments/types';
import { useAppSelector } from '@/store/hooks';

/** The account and token with which attachments are fetched. */
export function useAttachmentAuth(): AttachmentAuth {
  const activeUserId = useAppSelector(({ user }) => user.activeUserId);
  const legacyToken = useAppSelector(({ user }) => user.token);
  return useMemo(() => ({ activeUserId, legacyToken }), [activeUserId, legacyToken]);
}
