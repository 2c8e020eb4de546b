/*
 * Creates an address in a fixed order: check the key material and the fields, ask about
 * availability where the host wants it, make a key, send the request, refresh the list and save
 * the note. `submitAliasCreation` takes the host's differences from `CREATION_HOSTS` and turns
 * each end into an outcome that says what to show and where. `createAddress` hands the request to
 * `carryOut`, together with a way to find out whether an unanswered request took effect. One
 * account guard, taken before the first wait, is shared by these steps, so that nothing is shown
 * for an account that is no longer active.
 */
import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { analytics } from '@/analytics';
import { type ChangeEnd, carryOut, notSent, type TellUnknown, waitForEnd } from '@/api/changes';
import { describeGateFailure } from '@/api/identity/failures';
import type { IdentityHeaders } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { type AliasCreateBody, aliasApi } from '../aliasApi';
import { changeAlias } from '../changeAlias';
import { askAddresses, refetchAddresses } from '../refetchAddresses';
import { getServiceText } from '../serviceText';
import { type AliasKey, makeAliasKey } from './aliasKey';
import { CREATION_HOSTS, type CreationHost, type CreationHostName } from './creationHosts';
import { checkCorporateAvailability } from './useCorporateAliasAvailability';

/** The address that the user asked for. */
export interface AddressWish extends Pick<AliasCreateBody, 'name' | 'username' | 'addressType'> {
  /** Saved by a second request: the service accepts no note with a new address. */
  note?: string;
}

/**
 * A lost note is still `created`, because the address exists by then; calling it refused would
 * invite the user to create a second one.
 */
type CreationOutcome =
  | { kind: 'created'; text: string; isNoteLost?: boolean }
  /** `field`: where the form shows the text; without it, the text is a toast. */
  | { kind: 'refused'; text: string; field?: 'username' | 'hmmLabel' }
  /** Another account has become active: show nothing. */
  | { kind: 'left' };

type RunRequest = <Result>(request: (headers: IdentityHeaders) => Promise<Result>) => Promise<Result>;

/**
 * Used twice: as refusals that `carryOut` gets in `whenRepeated`, and to recognise the texts that
 * `CAPTCHA_TEXT` replaces. They must match the service's wording exactly.
 */
const CAPTCHA_REFUSALS = ['Invalid captcha token', 'Invalid hcaptcha token'];
const NOTE_LOST = 'New alias has been created, but its description wasn’t saved';
const CAPTCHA_TEXT = 'Captcha verification failed. Please try again.';

/** Creates an address with its own key, for the account that is active at the call. */
export const submitAliasCreation =
  (
    hostName: CreationHostName,
    { note = '', ...wish }: AddressWish,
    run: RunRequest,
    /** The promise resolves once the outcome is known. */
    tellUnknown?: TellUnknown,
  ): AppThunk<Promise<CreationOutcome>> =>
  async (dispatch, getState) => {
    const host: CreationHost = CREATION_HOSTS[hostName];
    const { addressType, name, username } = wish;
    const isHidden = addressType === 'hidden-alias';
    const field = isHidden ? 'hmmLabel' : 'username';
    // Taken before the first `await`, so it stands for the account that asked. Taken later, it
    // could belong to an account that became active meanwhile.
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
      // Checked before `text`, because a refusal meant for the earlier account mustn't appear in
      // the form of another.
      if (!guard.isCurrent()) return { kind: 'left' };
      if (text) return { kind: 'refused', text, field };
    }

    const { end, ...creation } = await dispatch(createAddress(host, wish, run, guard));
    const known = await waitForEnd(end, tellUnknown);
    if (known.kind === 'left') return known;
    // `obstacle` goes first: if making the key failed, nothing was sent, and the end from
    // `notSent()` can't tell why.
    if (known.kind !== 'done') return explainFailure(host, creation.obstacle ?? known.error, field);

    // A blank note counts as saved without a request. Otherwise the account is checked first,
    // because `addNote` looks in the list of the account that is active now.
    const isNoted =
      note.trim() === '' || (guard.isCurrent() && (await dispatch(addNote(creation.key!, name, note))));
    // Asked again, since the account can change while the note is being saved.
    if (!guard.isCurrent()) return { kind: 'left' };
    if (!isNoted) return { kind: 'created', text: NOTE_LOST, isNoteLost: true };
    const text = isHidden ? 'Hide-my-email created successfully' : 'Alias created successfully';
    return { kind: 'created', text: host.successText ?? text };
  };

interface Creation {
  end: ChangeEnd;
  key?: AliasKey;
  /** The reason why no request was sent. */
  obstacle?: unknown;
}

/** After a lost answer, the new address is recognised by its `derivePath`. */
const createAddress =
  (
    host: CreationHost,
    wish: Omit<AddressWish, 'note'>,
    run: RunRequest,
    guard: AccountGuard,
  ): AppThunk<Promise<Creation>> =>
  async (dispatch) => {
    const isHidden = wish.addressType === 'hidden-alias';
    let key: AliasKey | undefined;
    let obstacle: unknown;
    const end = await carryOut({
      subjects: ['new addresses'],
      guard,
      // The key is made in here and not before `carryOut`, so it's chosen when this change is
      // sent. Made earlier, two creations started together could choose the same path.
      send: async () => {
        try {
          key = await dispatch(makeAliasKey(host));
        } catch (failure) {
          // Kept for `explainFailure`, which would otherwise have no reason to show.
          obstacle = failure;
        }
        // The last point at which an account switch stops the creation. After it the request goes
        // out, for the account that asked.
        if (!key || !guard.isCurrent()) return notSent();
        const request = { ...wish, ...key };
        return run(async (identityHeaders) => {
          const creation = aliasApi.endpoints.createAlias.initiate(
            { ...request, identityHeaders },
            { track: false },
          );
          // `unwrap` throws the service's error, so `run` sees a refusal as a rejected promise and
          // not as a result.
          return { data: await dispatch(creation).unwrap() };
        });
      },
      holds: async () => {
        const addresses = await dispatch(askAddresses());
        // Gives true or false if the list arrived and null if it didn't, so that "not created"
        // stays distinct from "unknown".
        return addresses?.some(({ derivePath }) => derivePath === key?.derivePath) ?? null;
      },
      whenRepeated: [409, ...CAPTCHA_REFUSALS],
      whenDone: () => {
        if (host.logsAnalytics)
          analytics.logAliasCreated({ aliasType: isHidden ? 'hide_my_email' : 'alias' });
        return dispatch(refetchAddresses({ countsHidden: isHidden }));
      },
    });
    return { end, key, obstacle };
  };

/**
 * Finds the new address by `derivePath`, because the key holds no alias id at this point; the list
 * must therefore have been refreshed first. If it isn't listed, the note counts as lost. `name`
 * and `active` are sent along unchanged.
 */
const addNote =
  ({ derivePath }: AliasKey, name: string, note: string): AppThunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const alias = getState().alias.data.find((one) => one.derivePath === derivePath);
    if (!alias) return false;
    const end = await waitForEnd(dispatch(changeAlias(alias.id, { name, note, active: alias.active })));
    return end.kind === 'done';
  };

/**
 * The first text found wins: the gate's, the service's, the error's own message, then a fallback.
 * Gate texts are toasts for every host. For "Invalid captcha token", `createAliasScreen` has a
 * `refusalText` and shows it as a toast word for word, while `mailboxSheet` shows `CAPTCHA_TEXT`
 * under the field.
 */
function explainFailure(
  host: CreationHost,
  failure: unknown,
  field: 'username' | 'hmmLabel',
): CreationOutcome {
  const gateText = describeGateFailure(failure);
  if (gateText) return { kind: 'refused', text: gateText };
  const serviceText = getServiceText(failure);
  if (host.refusalText) return { kind: 'refused', text: serviceText ?? host.refusalText };

  const ownText = failure instanceof Error ? failure.message : undefined;
  const fallback = field === 'hmmLabel' ? 'Error creating hide-my-email' : 'Error creating alias';
  const text = serviceText || ownText || fallback;
  const isCaptcha = host.hasOwnCaptchaText && CAPTCHA_REFUSALS.includes(text);
  return { kind: 'refused', text: isCaptcha ? CAPTCHA_TEXT : text, field };
}
