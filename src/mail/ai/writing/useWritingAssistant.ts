/*
 * Ties one assistant to the life of a component: its changes become React state, and its request
 * ends with the component.
 */
import { useEffect, useMemo, useState } from 'react';
import { useStore } from 'react-redux';
import { hideScreenKeyboard } from '@/platform/keyboardFocus';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { ASSISTANT_AT_REST, createAssistant } from './assistant';

interface WritingAssistantOptions {
  /** Null for a new letter, and where the answered message is sealed. */
  originalMessageHtml: string | null;
}

export function useWritingAssistant({ originalMessageHtml }: WritingAssistantOptions) {
  const store = useStore<StoreState>();
  const [state, setState] = useState(ASSISTANT_AT_REST);
  // If this function changed with the message, the memo would build a new assistant, and the
  // effect's cleanup would end the running request.
  const getOriginalHtml = useStableCallback(() => originalMessageHtml);
  const assistant = useMemo(
    () => createAssistant({ store, getOriginalHtml, onChange: setState, onStart: hideScreenKeyboard }),
    [store, getOriginalHtml],
  );
  useEffect(() => assistant.rest, [assistant]);
  // An active assistant counts as busy even when no request is running.
  return { ...state, ...assistant, isBusy: state.isAssistantActive || state.isLoading || state.isStreaming };
}
