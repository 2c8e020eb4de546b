import { useMemo } from 'react';
import { MAX_SELECTION_COUNT } from '../rows/listOptions';
import type { ListActions, ListOnScreen, RowKey } from '../types';

const nothing = () => {};

/** `screen` stays the same object for the life of the screen. */
export function useListActions(screen: ListOnScreen): ListActions {
  return useMemo(() => {
    const toggleSelection = (key: RowKey) => {
      const selection = screen.getSelection();
      if (selection.includes(key)) screen.setSelection(selection.filter((other) => other !== key));
      else if (selection.length < MAX_SELECTION_COUNT) screen.setSelection([...selection, key]);
    };
    return {
      star: nothing,
      toggleRead: nothing,
      markRead: nothing,
      move: nothing,
      trash: nothing,
      junk: nothing,
      restore: nothing,
      toggleSelection,
      pressAvatar: toggleSelection,
      selectAll: nothing,
      readSelection: nothing,
      starSelection: nothing,
      openMoveToFolder: nothing,
      trashSelection: nothing,
      moveSelection: nothing,
      getShownFlags: ({ isRead, isStarred }) => ({ isRead, isStarred }),
      listenToFlags: () => nothing,
    };
  }, [screen]);
}
