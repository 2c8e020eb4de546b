import { getCorporateLocalPartError } from '../corporateAddress';

export interface AliasFields {
  name: string;
  username: string;
  /** A note for the user's own eyes. */
  description: string;
}

/** What the page for a new alias finds wrong; it is laxer than the service, which has the last word. */
export function checkAliasFields(
  { name, username }: AliasFields,
  isEnterprise: boolean,
): { name?: string; username?: string } {
  const localPart = username.trim();
  const isWellFormed = /^[\w.-]+$/.test(username);
  const complaint =
    (localPart === '' && 'Email address is required') ||
    (isEnterprise && getCorporateLocalPartError(localPart.toLowerCase())) ||
    (!isWellFormed && 'Invalid email format');
  return {
    ...(name.trim() === '' && { name: 'Username is required' }),
    ...(complaint && { username: complaint }),
  };
}
