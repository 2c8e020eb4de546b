import type { AccountGuard } from '@/accounts/accountGuard';

export interface Turn {
  /** Resolves when all earlier changes are over; undefined if there are none. */
  begin: Promise<void> | undefined;
  /** Lets the next change begin. */
  end: () => void;
  /** A later change of the same subjects has begun, so the service's present value may come from that one. */
  isFollowed: () => boolean;
  /** Call this when the result is known. */
  forget: () => void;
}

interface Place {
  subjects: readonly string[];
  guard: AccountGuard;
  over: Promise<void>;
  isFollowed: boolean;
}

const places = new Set<Place>();

/** Queues a change behind all earlier ones of the same account that share a subject with it. */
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
    for (const earlier of before) {
      // Changes that share only some subjects, as two new members share their seats, don't replace each other.
      earlier.isFollowed ||= earlier.subjects.every((subject) => subjects.includes(subject));
    }
  };
  return {
    begin: before.length > 0 ? waitForOthers() : undefined,
    end,
    isFollowed: () => place.isFollowed,
    forget: () => places.delete(place),
  };
}
