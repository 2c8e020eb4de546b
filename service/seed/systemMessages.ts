import { person, type SeedMessage } from './seedMessage';

const VORLIX = person('Vorlix Mail', 'no-reply@vorlix.example');

/** A system message. It has no text: the client fills a template with `templateData`. */
export function systemMessage(
  templateType: string,
  templateData?: SeedMessage['templateData'],
  subject = 'A message from Vorlix Mail',
): SeedMessage {
  return { from: VORLIX, subject, plain: '', templateType, templateData };
}
