import { person, type SeedLetter } from './letter';

const VORLIX = person('Vorlix Mail', 'no-reply@vorlix.example');

/** A letter of the service itself: the client writes its visible parts from a template of its own. */
export function systemLetter(
  templateType: string,
  templateData?: SeedLetter['templateData'],
  subject = 'A message from Vorlix Mail',
): SeedLetter {
  return { from: VORLIX, subject, plain: '', templateType, templateData };
}
