/*
 * Times the search for smart cards over all messages of one account in the local service's sample
 * data, against parsing the same messages from JSON.
 */
import { detectSmartCards } from '@/smartcards/detectSmartCards';
import { fillWorld } from '../../service/seed/fillWorld';
import { findByLogin } from '../../service/world/users';
import { createWorld } from '../../service/world/world';
import { besideParsing } from '../besideParsing';
import type { Line } from '../measure';

export const line: Line = {
  title: 'Finding the cards of all messages of an account',
  async measure() {
    const world = createWorld();
    fillWorld(world);
    // The world is filled and the pieces of HTML are joined before the timing starts. Only these
    // four fields go into the search, and so into the JSON.
    const messages = Array.from(findByLogin(world, 'alice')!.messages.values(), (message) => ({
      subject: message.subject,
      html: message.html.join(''),
      text: message.text,
      date: message.date,
    }));
    return besideParsing(messages, () => messages.map(detectSmartCards));
  },
};
