import { useRef, useState } from 'react';

/** The members that have a request under way. The marks are ahead of what is drawn: a second tap comes before that. */
export function useBusyMembers() {
  const marks = useRef(new Set<string>());
  const [busyIds, setBusyIds] = useState<ReadonlySet<string>>(new Set());
  const publish = () => setBusyIds(new Set(marks.current));
  return {
    busyIds,
    /** False when the member is busy already. */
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
