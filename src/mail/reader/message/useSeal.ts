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

/** How long the reader shows a failure before it closes by itself. */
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
  /** The decrypted content. It is only kept in memory. */
  content: string | null;
  failure: OpeningFailure | null;
  isOpening: boolean;
  /**
   * What the user must be asked for first: the account password or the sender's. 'expired' tells him that the message
   * has expired.
   */
  question: SealKind | null;
  /** Gets the password that was just checked: the account's or the sender's. */
  unlock: (password: string) => void;
}

/**
 * Decrypts a sealed message. The password comes with the route parameters when the list has asked for it; otherwise
 * `question` says what to ask for. The component needs a key of the message.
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
    // Decrypting blocks the application, so the placeholder is drawn first.
    await new Promise((resolve) => setTimeout(resolve, 0));
    if (!message || !account.current.isCurrent()) return null;
    return dispatch(openV2VMessage(message, secret));
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: tries again when new keys or addresses arrive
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
