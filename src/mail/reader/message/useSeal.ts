import { useEffect, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { guardAccount } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import type { FullMessage } from '@/mail/records';
import type { ReaderRouteParams } from '@/mail/routeParams';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { isExpiredEncryptionMessage } from '@/ui/dates';
import { useStableCallback } from '@/ui/hooks';
import { type Opening, type OpeningFailure, openPasswordMessage, openV2VMessage } from './openSealed';

/** So long a failure can be read before the reader closes by itself. */
const LEAVE_DELAY_MS = 1500;

export type SealKind = 'v2v' | 'password' | 'expired';

function getSealKind({ encryptionType, encryptedContent }: FullMessage): SealKind | null {
  if (encryptionType === 'v2v') return 'v2v';
  if (encryptionType !== 'password') return null;
  const { expiredAt } = encryptedContent ?? {};
  return expiredAt && isExpiredEncryptionMessage(expiredAt) ? 'expired' : 'password';
}

interface Seal {
  isSealed: boolean;
  /** The opened content of a sealed message; it never leaves the memory. */
  content: string | null;
  failure: OpeningFailure | null;
  isOpening: boolean;
  /** What the user has to be asked for before anything can be shown. */
  question: SealKind | null;
  /** The account's own password or the sender's, just proved right. */
  unlock: (password: string) => void;
}

/**
 * Opens a sealed message with the proof that the opener brought along, or says what to ask for. Belongs to one message:
 * give its component a key.
 */
export function useSeal(
  message: FullMessage | undefined,
  { v2vUnlocked, passwordEncryption }: ReaderRouteParams,
  leave: () => void,
): Seal {
  const dispatch = useAppDispatch();
  const { getState } = useStore<StoreState>();
  const phrases = useAppSelector(({ user }) => user.phrases);
  const aliases = useAppSelector(({ alias }) => alias.data);
  const [password, setPassword] = useState(() =>
    v2vUnlocked ? getState().user.password : (passwordEncryption?.password ?? null),
  );
  const [content, setContent] = useState<string | null>(null);
  const [failure, setFailure] = useState<OpeningFailure | null>(null);
  const account = useRef(guardAccount(getState));

  const kind = message ? getSealKind(message) : null;
  const key = message?.encryptedContent?.key;
  const canOpen = password !== null && (kind === 'v2v' || (kind !== null && key !== undefined));

  const open = useStableCallback(async (secret: string): Promise<Opening | null> => {
    if (kind !== 'v2v') return key ? dispatch(openPasswordMessage(key, secret)) : null;
    // The placeholder comes first: the keys keep everything else waiting.
    await new Promise((resolve) => setTimeout(resolve, 0));
    if (!message || !account.current.isCurrent()) return null;
    return dispatch(openV2VMessage(message, secret));
  });

  // The addresses may arrive after the message, and with them the key that it was sealed for.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useEffect(() => {
    if (!canOpen || content !== null) return;
    let isAwaited = true;
    void open(password).then((opening) => {
      if (!isAwaited || !opening || !account.current.isCurrent()) return;
      if ('failure' in opening) return setFailure(opening.failure);
      setFailure(null);
      setContent(opening.content);
      if (kind === 'v2v') dispatch(userActions.setPassword(password));
    });
    return () => {
      isAwaited = false;
    };
  }, [canOpen, content, password, kind, phrases, aliases, open, dispatch]);

  useEffect(() => {
    if (!failure?.isFinal) return;
    const timer = setTimeout(leave, LEAVE_DELAY_MS);
    return () => clearTimeout(timer);
  }, [failure, leave]);

  const isAskedFor = kind !== null && password === null && (kind !== 'password' || key !== undefined);
  return {
    isSealed: kind !== null,
    content,
    failure,
    isOpening: canOpen && content === null && failure === null,
    question: isAskedFor ? kind : null,
    unlock: setPassword,
  };
}
