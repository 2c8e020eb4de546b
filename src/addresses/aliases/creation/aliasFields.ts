import { getCorporateLocalPartError } from '../corporateAddress';

export interface AliasFields {
  name: string;
  username: string;
  /** Only the user sees it. */
  description: string;
}

/** Checks the fields of the page for a new alias. The service is stricter and may still refuse. */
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
