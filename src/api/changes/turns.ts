import type { AccountGuard } from '@/accounts/accountGuard';

export interface Turn {
  /** Settles when every change before it is over; undefined when there is none. */
  begin: Promise<void> | undefined;
  /** Lets the next one begin. */
  end: () => void;
  /** Another change of the same subject has begun since: what holds now may be that one's doing. */
  isFollowed: () => boolean;
  /** Nothing is asked about it any more. */
  forget: () => void;
}

interface Place {
  subjects: readonly string[];
  guard: AccountGuard;
  over: Promise<void>;
  isFollowed: boolean;
}

const places = new Set<Place>();

/** A place behind all changes that have a subject in common with this one. Accounts don't wait for each other. */
export function takeTurn(subjects: readonly string[], guard: AccountGuard): Turn {
  const before = [...places].filter(
    (place) => place.guard.isCurrent() && place.subjects.some((subject) => subjects.includes(subject)),
  );
  let end = () => {};
  const over = new Promise<void>((resolve) => {
    end = resolve;
  });
  const place: Place = { subjects, guard, over, isFollowed: false };
  places.add(place);

  const waitForOthers = async () => {
    await Promise.all(before.map((earlier) => earlier.over));
    for (const earlier of before) earlier.isFollowed = true;
  };
  return {
    begin: before.length > 0 ? waitForOthers() : undefined,
    end,
    isFollowed: () => place.isFollowed,
    forget: () => places.delete(place),
  };
}
