import type { ComposerRecipient } from '@/mail/outbox/types';
import type { Person } from '@/mail/records';

/** Separators between addresses, and those between a name and its address, can't be part of an address. */
const ADDRESS = /^[^\s@,;:<>()[\]"\\]+@[\p{L}\p{M}\p{N}_-]+(?:\.[\p{L}\p{M}\p{N}_-]+)+$/u;

export const isAddress = (text: string): boolean => ADDRESS.test(text);

export const normalizeAddress = (address: string) => address.trim().toLowerCase();

/** The last one is that of `keepPastedLines`. */
const LINE_ENDS = '\r\n\u2028';
/** Separators within quotes or angle brackets separate nothing. */
const PIECE = /"[^"]*"|<[^<>]*>|[,;\t\r\n\u2028]/g;

function splitAt(text: string, separators: string): string[] {
  const parts: string[] = [];
  let start = 0;
  for (const { 0: piece, index } of text.matchAll(PIECE)) {
    if (!separators.includes(piece)) continue;
    parts.push(text.slice(start, index));
    start = index + 1;
  }
  return [...parts, text.slice(start)];
}

/** An entry of a list, or a cell of a copied table. */
interface Cell {
  /** Their names are empty if they have none. */
  people: Person[];
  /** The words that are no address. */
  text: string;
}

const tidy = (text: string) => text.replace(/["\s]+/g, ' ').trim();

/** Without a header such as "To:", the sign or number of a list, and single quotes. */
const tidyName = (text: string) =>
  tidy(text.slice(text.lastIndexOf(':') + 1))
    .replace(/^(?:\d+[.)]|[-–•*]) /, '')
    .replace(/^'(.*)'$/, '$1');

const LONGEST_ADDRESS = 320;
/** What may surround an address in a text, and never belongs to it. */
const AROUND = /^(?:mailto:|[([{"'“„«])+|(?:\?.*|[)\]}"'”“».!]+)$/gi;

/** The address in a word, or nothing. A part of a word never counts as one. */
function findAddress(word: string): string {
  if (isAddress(word)) return word;
  const bare = word.length > LONGEST_ADDRESS || !word.includes('@') ? '' : word.replace(AROUND, '');
  return isAddress(bare) ? bare : '';
}

function readEntry(entry: string): Cell {
  const named = /<([^<>]*)>\s*$/.exec(entry);
  const address = named ? named[1]!.trim() : '';
  if (named && isAddress(address)) {
    return { people: [{ address, name: tidyName(entry.slice(0, named.index)) }], text: '' };
  }
  const words = entry.trim().split(/\s+/);
  return {
    people: words.flatMap((word) => findAddress(word) || []).map((found) => ({ address: found, name: '' })),
    text: words.filter((word) => !findAddress(word)).join(' '),
  };
}

/** For example "Berg, Anna <anna@x.com>". */
const NAMED_ADDRESS = /^[^<@]*<[^<>]*>\s*$/;

function readCell(text: string): Cell {
  if (!text.includes('@')) return { people: [], text: tidy(text) };
  if (NAMED_ADDRESS.test(text)) return readEntry(text);
  // An address in angle brackets ends its entry.
  const entries = splitAt(text, ',;').flatMap((part) => part.split(/(?<=>)/).map(readEntry));
  return { people: entries.flatMap(({ people }) => people), text: joinTexts(entries) };
}

const joinTexts = (cells: readonly Cell[]) =>
  cells
    .map(({ text }) => text)
    .filter(Boolean)
    .join(', ');

const hasAddress = ({ people }: Cell) => people.length > 0;
const isName = (cell: Cell) => !hasAddress(cell) && /\p{L}/u.test(cell.text);

/** Whether these are the cells of a spreadsheet. A sentence has other words beside an address. */
const isTable = (rows: readonly Cell[][]) =>
  rows.every((row) => row.length > 1 && row.length === rows[0]!.length) &&
  rows.flat().every((cell) => !hasAddress(cell) || !cell.text);

/**
 * The names stand in the nearest column before the addresses, or after them if there is none before. If most of them are
 * single words, the column beside it has the other half: first and last names.
 */
function takeNames(table: readonly Cell[][]) {
  const rows = table.filter((row) => row.some(hasAddress));
  const columns = (rows[0] ?? []).map((_, column) => column);
  const named = columns.filter((column) => rows.some((row) => isName(row[column]!)));
  const areBefore = named[0]! < columns.findIndex((column) => rows.some((row) => hasAddress(row[column]!)));
  for (const column of columns) {
    const place = areBefore ? named.filter((one) => one < column).at(-1) : named.find((one) => one > column);
    if (place === undefined) continue;
    const names = rows.map((row) => row[place]!).filter(isName);
    const areWhole = names.filter(({ text }) => text.includes(' ')).length * 2 > names.length;
    const places = areWhole ? [place] : areBefore ? [place - 1, place] : [place, place + 1];
    for (const row of rows) {
      if (!isName(row[place]!)) continue;
      const cells = places.flatMap((one) => row[one] ?? []).filter(isName);
      for (const person of row[column]!.people)
        person.name ||= cells.map(({ text }) => tidyName(text)).join(' ');
    }
  }
}

const LONGEST_NAME = 60;
/** At least two words with capitals, for example "Anna van der Berg". Other words may be those of a sentence. */
const FULL_NAME = /^[\p{Lu}\p{Lo}][^\s,]*(?: (?:\p{Ll}{1,3} ){0,2}[\p{Lu}\p{Lo}][^\s,]*){1,3}$/u;

function readFullName({ people, text }: Cell): string {
  if (people.length > 1 || text.length > LONGEST_NAME) return '';
  const name = tidyName(text.replace(/[-–:()[\]]+$|^[-–:()[\]]+/g, '').trim());
  return FULL_NAME.test(name) ? name : '';
}

/** In a list without columns, a full name stands beside its address, or alone in the line above. */
function takeFullNames(lines: readonly Cell[][]) {
  const isNameFirst = !lines[0]?.some(hasAddress);
  lines.forEach((line, index) => {
    const above = lines[index - 1];
    const isFirst = index === 1 || lines[index - 2]?.some(hasAddress);
    const isAlone = line.length === 1 && above?.length === 1 && !hasAddress(above[0]!) && !line[0]!.text;
    for (const cell of line) {
      const [person] = cell.people;
      const place = isNameFirst && isFirst && isAlone ? above[0]! : cell;
      const name = person && !person.name && readFullName(place);
      if (!name) continue;
      person.name = name;
      place.text = '';
    }
  });
}

/** Invisible signs around copied addresses, and the second address that some programs write behind a link. */
const NOISE = /[\u00ad\u200b-\u200f\u202a-\u202e\u2060\ufeff]|(?<=[^\s<>])<mailto:[^<>]*>/gi;

/** Whether a text beside an address may be people without one. A phone number, a street or "Email:" isn't. */
const mayBePeople = (text: string) => /\p{L}/u.test(text) && !/[\d:]/.test(text);

export interface AddressList {
  /** Without duplicates, in the order of the text. Those without a name are named by their address. */
  recipients: ComposerRecipient[];
  /** People without an address, as the user typed them. Beside several addresses, other text counts for nothing. */
  rest: string;
}

/** Reads typed or pasted recipients: a list, or the cells of a spreadsheet. */
export function readAddressList(text: string): AddressList {
  const clean = text.replace(NOISE, '').replace(/[，、；]/g, ',');
  const lines = splitAt(clean, LINE_ENDS).filter((line) => line.trim());
  const separator = ['\t', ';'].find((sign) => clean.includes(sign)) ?? ',';
  const rows = lines.map((line) => splitAt(line, separator).map(readCell));
  const isCopied = (lines.length > 1 || separator === '\t') && isTable(rows);
  if (isCopied) takeNames(rows);
  else if (separator !== '\t') takeFullNames(rows);

  const found = new Map<string, Person>();
  for (const { address, name } of rows.flat().flatMap(({ people }) => people)) {
    const key = normalizeAddress(address);
    found.set(key, { address, name: found.get(key)?.name || name });
  }
  const recipients = [...found.values()].map(({ address, name }) => ({
    address,
    name: name || address,
    valid: true,
  }));
  const rest = joinTexts(rows.flat());
  const isComplete = recipients.length > 1 || (recipients.length > 0 && (isCopied || !mayBePeople(rest)));
  return { recipients, rest: isComplete ? '' : rest };
}
