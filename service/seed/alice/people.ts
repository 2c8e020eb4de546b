/*
 * Holds the correspondents that several seed mails share, each made once at load. The letters use
 * these objects directly, so add a field to a spread copy, as the sealed letters do with the
 * secret, and never to the object itself.
 */
import { person } from '../seedMessage';

export const ALICE = person('Alice Hart', 'alice@vorlix.example');
export const BOB = person('Bob Stone', 'bob@vorlix.example');
export const CAROL = person('Carol Reyes', 'carol@vorlix.example');

export const DANA = person('Dana Fox', 'dana@foxmail.example');
export const IVAN = person('Ivan Petrov', 'ivan.petrov@nordpost.example');
export const JONAS = person('Jonas Berg', 'jonas@berg-office.example');
export const LIN = person('Lin Park', 'lin@park.example');
export const MIRA = person('Mira Holm', 'mira@holm-studio.example');
export const PRIYA = person('Priya Nair', 'priya@greenyard.example');
export const SHOPLY = person('Shoply', 'offers@shoply.example');
export const TIDE = person('Tide', 'letters@tide.example');
export const TOM = person('Tom Weber', 'tom.weber@werkstatt.example');
