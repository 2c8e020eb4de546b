/*
 * Suggests contacts by counting how often each address occurs in the user's messages, as sender or
 * recipient. Nothing is stored; the list is worked out again on each request.
 */
import type { App } from '../../http/app';
import type { Message, Person } from '../../mail/types';
import { signedIn } from '../../world/sessions';
import type { User } from '../../world/types';
import { ownsAddress } from '../../world/users';
import type { World } from '../../world/world';

const LONGEST_LIST = 50;

/**
 * Leaves out blank addresses and the user's own. A person in both to and cc comes up twice and so
 * counts twice for one message.
 */
function othersIn(user: User, message: Message): Person[] {
  return [message.from, ...message.to, ...message.cc, ...message.bcc].filter(
    ({ address }) => address !== '' && !ownsAddress(user, address),
  );
}

export function addContactRoutes(app: App, world: World): void {
  app.get('/v1/contacts/suggestions', (c) => {
    const { user } = signedIn(c, world);
    const known = new Map<string, { name: string; address: string; count: number }>();
    for (const message of user.messages.values()) {
      for (const { name, address } of othersIn(user, message)) {
        const contact = known.get(address) ?? { name, address, count: 0 };
        contact.count += 1;
        // Keeps the first name that is not empty, so a later message can supply a missing one.
        contact.name ||= name;
        known.set(address, contact);
      }
    }
    // Equal counts stay in the order in which the addresses were first met, as the sort is stable.
    const results = [...known.values()]
      .sort((a, b) => b.count - a.count)
      .slice(0, LONGEST_LIST)
      .map(({ name, address }) => ({ name, address }));
    return c.json({ results });
  });
}
