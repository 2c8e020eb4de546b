import { addToDevice } from './vorlixDevice';

const registrations: { handler: () => boolean }[] = [];

if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') {
  addToDevice({ pressBack: () => registrations.toReversed().some(({ handler }) => handler()) });
}

/**
 * The device's own back button. The handler registered last is asked first; the first that returns true
 * keeps the press from the others. Returns the removal of the handler.
 */
export function onBackButton(handler: () => boolean): () => void {
  const registration = { handler };
  registrations.push(registration);
  return () => {
    const index = registrations.indexOf(registration);
    if (index >= 0) registrations.splice(index, 1);
  };
}
