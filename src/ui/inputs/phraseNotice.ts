const BEGINNING = 'This is a seed phrase for your ';
const END = ' account. Please keep this private and do not share it under any circumstances';

/** The text of the file in which people keep their seed phrase. */
export const writePhraseWithNotice = (email: string, phrase: string): string =>
  `${BEGINNING}${email}${END}\n\n${phrase}`;

/** What follows the notice, for people who paste the whole file. Any other text stays as it is. */
export function removePhraseNotice(text: string): string {
  if (!text.trimStart().startsWith(BEGINNING)) return text;
  const end = text.indexOf(END);
  return end < 0 ? text : text.slice(end + END.length).trimStart();
}
