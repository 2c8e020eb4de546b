import { phoneModule } from './phoneModule.native';

/** Whoever wants the picture hidden now: the lock, or a page with a secret. */
const askers = new Set<object>();

function tellPhone(): void {
  phoneModule
    .hideInRecentApplications(askers.size > 0)
    .catch((error) =>
      console.warn('[Security] The screen can’t be hidden in the list of recent applications:', error),
    );
}

export function hideInRecentApplications(): () => void {
  const asker = {};
  askers.add(asker);
  tellPhone();
  return () => {
    askers.delete(asker);
    tellPhone();
  };
}
