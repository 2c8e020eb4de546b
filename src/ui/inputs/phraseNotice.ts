const BEGINNING = 'This is a seed phrase for your ';
const END = ' account. Please keep this private and do not share it under any circumstances';

/** The text of the file in which users save their seed phrase. */
export const writePhraseWithNotice = (email: string, phrase: string): string =>
  `${BEGINNING}${email}${END}\n\n${phrase}`;

/**
 * The phrase in a text that begins with the whole notice, because users may paste the whole file. Any other text stays
 * as it is.
 */
export function removePhraseNotice(text: string): string {
  if (!text.trimStart().startsWith(BEGINNING)) return text;
  const end = text.indexOf(END);
  return end < 0 ? text : text.slice(end + END.length).trimStart();
}
