import { useRef, useState } from 'react';

/**
 * The members with a request under way. The marks are kept in a ref, since a second tap may come before the next
 * render.
 */
export function useBusyMembers() {
  const marks = useRef(new Set<string>());
  const [busyIds, setBusyIds] = useState<ReadonlySet<string>>(new Set());
  const publish = () => setBusyIds(new Set(marks.current));
  return {
    busyIds,
    /** False if the member already has a request under way. */
    markBusy: (memberId: string): boolean => {
      if (marks.current.has(memberId)) return false;
      marks.current.add(memberId);
      publish();
      return true;
    },
    clearBusy: (memberId: string) => {
      marks.current.delete(memberId);
      publish();
    },
  };
}
