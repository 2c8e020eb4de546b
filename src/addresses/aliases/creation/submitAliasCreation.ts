import { guardAccount } from '@/accounts/accountGuard';
import { analytics } from '@/analytics';
import { describeSensitiveFailure, SensitiveActionError } from '@/api/identity/failures';
import { isOutage } from '@/api/outage';
import type { ApiError, IdentityHeaders } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { type AliasCreateBody, aliasApi } from '../aliasApi';
import { changeAlias } from '../changeAlias';
import { refetchAddresses } from '../refetchAddresses';
import { getServiceText } from '../serviceText';
import { type AliasKey, makeAliasKey } from './aliasKey';
import { CREATION_HOSTS, type CreationHost, type CreationHostName } from './creationHosts';
import { checkCorporateAvailability } from './useCorporateAliasAvailability';

/** The address that the user asked for. */
export interface AddressWish extends Pick<AliasCreateBody, 'name' | 'username' | 'addressType'> {
  /** The service takes none with a new address: it follows as a change. */
  note?: string;
}

export type CreationOutcome =
  | { kind: 'created'; text: string; isNoteLost?: boolean }
  /** Without a field it is no fault of what was typed. */
  | { kind: 'refused'; text: string; field?: 'username' | 'hmmLabel' }
  /** Another account is on screen by now: the answer is not meant for it. */
  | { kind: 'left' };

type RunRequest = <Result>(request: (headers: IdentityHeaders) => Promise<Result>) => Promise<Result>;

const CAPTCHA_REFUSALS = ['Invalid captcha token', 'Invalid hcaptcha token'];
const NOTE_LOST = 'New alias has been created, but its description wasn’t saved';
const CAPTCHA_TEXT = 'Captcha verification failed. Please try again.';

/** Creates an address with a key of its own, for the account that is active now and for no other. */
export const submitAliasCreation =
  (
    hostName: CreationHostName,
    { note = '', ...wish }: AddressWish,
    run: RunRequest,
  ): AppThunk<Promise<CreationOutcome>> =>
  async (dispatch, getState) => {
    const host: CreationHost = CREATION_HOSTS[hostName];
    const { addressType, name, username } = wish;
    const isHidden = addressType === 'hidden-alias';
    const field = isHidden ? 'hmmLabel' : 'username';
    const guard = guardAccount(getState);

    const missing = host.explainMissingKey(getState().user);
    if (missing) return { kind: 'refused', text: missing };
    if (!username || !name) {
      const text = isHidden
        ? 'Username generation failed. Please try again.'
        : 'Username and name are required';
      return { kind: 'refused', text, field };
    }
    if (host.checksAvailability && !isHidden) {
      const text = await dispatch(checkCorporateAvailability(username));
      if (!guard.isCurrent()) return { kind: 'left' };
      if (text) return { kind: 'refused', text, field };
    }

    let key: AliasKey | undefined;
    try {
      key = await dispatch(makeAliasKey(host));
      if (!guard.isCurrent()) return { kind: 'left' };
      await run((identityHeaders) => {
        const request = { ...wish, ...key!, identityHeaders };
        return dispatch(aliasApi.endpoints.createAlias.initiate(request, { track: false })).unwrap();
      });
    } catch (failure) {
      const isMade = guard.isCurrent() && key && (await dispatch(findLostAddress(failure, key)));
      if (!guard.isCurrent()) return { kind: 'left' };
      if (!isMade) return explainFailure(host, failure, field);
    }

    if (host.isCounted) analytics.logAliasCreated({ aliasType: isHidden ? 'hide_my_email' : 'alias' });
    if (guard.isCurrent()) await dispatch(refetchAddresses({ countsHidden: isHidden }));
    const isNoted = note.trim() === '' || (guard.isCurrent() && (await dispatch(addNote(key!, name, note))));
    if (!guard.isCurrent()) return { kind: 'left' };
    if (!isNoted) return { kind: 'created', text: NOTE_LOST, isNoteLost: true };
    const text = isHidden ? 'Hide-my-email created successfully' : 'Alias created successfully';
    return { kind: 'created', text: host.successText ?? text };
  };

const addNote =
  ({ derivePath }: AliasKey, name: string, note: string): AppThunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const alias = getState().alias.data.find((one) => one.derivePath === derivePath);
    if (!alias) return false;
    const { kind } = await dispatch(changeAlias(alias.id, { name, note, active: alias.active }));
    return kind === 'changed';
  };

/**
 * The service may have made the address though its answer was lost. Asked for again it would be taken, also when the
 * network does that by itself.
 */
const findLostAddress =
  (failure: unknown, { derivePath }: AliasKey): AppThunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const { status } = failure as Partial<ApiError>;
    const mayBeMade =
      failure instanceof SensitiveActionError
        ? failure.reason === 'unavailable'
        : isOutage({ status }) || status === 409;
    if (!mayBeMade || !(await dispatch(refetchAddresses()))) return false;
    return getState().alias.data.some((alias) => alias.derivePath === derivePath);
  };

function explainFailure(
  host: CreationHost,
  failure: unknown,
  field: 'username' | 'hmmLabel',
): CreationOutcome {
  const gateText = describeSensitiveFailure(failure);
  if (gateText) return { kind: 'refused', text: gateText };
  const serviceText = getServiceText(failure);
  if (host.refusalText) return { kind: 'refused', text: serviceText ?? host.refusalText };

  const ownText = failure instanceof Error ? failure.message : undefined;
  const fallback = field === 'hmmLabel' ? 'Error creating hide-my-email' : 'Error creating alias';
  const text = serviceText || ownText || fallback;
  const isCaptcha = host.hasOwnCaptchaText && CAPTCHA_REFUSALS.includes(text);
  return { kind: 'refused', text: isCaptcha ? CAPTCHA_TEXT : text, field };
}
