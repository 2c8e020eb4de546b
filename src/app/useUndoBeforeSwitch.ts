import { useEffect } from 'react';
import { beforeAccountChange } from '@/accounts/accountChange';
import { commitOpenUndo } from '@/ui/toasts';

/** What an account can still undo is settled in its own name, before another one takes the screen. */
export function useUndoBeforeSwitch(): void {
  useEffect(() => beforeAccountChange(commitOpenUndo), []);
}
