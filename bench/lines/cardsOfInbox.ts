import { detectSmartCards } from '@/smartcards/detectSmartCards';
import { fillWorld } from '../../service/seed/fillWorld';
import { findByLogin } from '../../service/world/users';
import { createWorld } from '../../service/world/world';
import { besideParsing } from '../besideParsing';
import type { Line } from '../measure';

export const line: Line = {
  title: 'Finding the cards of all letters of an account',
  async measure() {
    const world = createWorld();
    fillWorld(world);
    const letters = Array.from(findByLogin(world, 'alice')!.messages.values(), (letter) => ({
      subject: letter.subject,
      html: letter.html.join(''),
      text: letter.text,
      date: letter.date,
    }));
    return besideParsing(letters, () => letters.map(detectSmartCards));
  },
};
