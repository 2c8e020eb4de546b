import { userSelectors } from '@/accounts/userSelectors';
import {
  areAddressesCertain,
  getFormerAddresses,
  getKnownAddresses,
  listKeyOwners,
  listOwnAddresses,
} from '@/addresses/known/known';
import type { ComposerForm, FromOption } from '@/mail/outbox/types';
import { getDefaultSender } from '@/mail/outbox/writing/sender';
import type { AnsweredMessage, ComposerData, ComposerRouteParams, Undecided } from '@/mail/routeParams';
import type { StoreState } from '@/store/state';
import { changeRecipients } from '../composerForm';
import { type AddressBook, judgeSender, type SenderVerdict } from './judgeSender';

export type WithAddresses = Pick<StoreState, 'user' | 'alias'>;

const getAddressBook = (state: WithAddresses): AddressBook => ({
  main: getDefaultSender(state),
  addresses: getKnownAddresses(state) ?? [],
  former: getFormerAddresses(state),
  isCertain: areAddressesCertain(state),
});

/** Whether the user surely has no address but the main one. */
export const hasOneAddress = (state: WithAddresses): boolean =>
  areAddressesCertain(state) &&
  listKeyOwners(state).every(({ address }) => address === userSelectors.getMainAddress(state));

/** The message that a stored draft answers. A forwarded message may leave from any address. */
function getAnsweredByDraft(data: ComposerData): AnsweredMessage | undefined {
  const { referenceAction: action, referenceMailboxId: mailbox, replyToId } = data;
  const isAnswer = action === 'reply' || action === 'replyAll';
  return isAnswer && mailbox && replyToId ? { mailbox, id: Number(replyToId) } : undefined;
}

/** What has to be decided for a letter that is opened with these parameters. */
export function getUndecided({ mode, data }: ComposerRouteParams): Undecided {
  if (!data || !mode || mode === 'new') return {};
  const { from, undecided, mailboxId: mailbox = '', replyToId, replyFromAddressId: addressId } = data;
  if (mode === 'draft') {
    if (undecided?.from || undecided?.answered) return undecided;
    const stored = from?.address ? from : undefined;
    // Another device may have stored an interim sender.
    return { ...(undecided ?? { answered: getAnsweredByDraft(data) }), from: stored };
  }
  const isKnown = !!addressId || (!!mailbox && !!replyToId);
  const recipients = [...(data.to ?? []), ...(data.cc ?? [])].map(({ address }) => address);
  return {
    ...(isKnown && { answered: { mailbox, id: Number(replyToId), addressId } }),
    ...(mode === 'replyAll' && { recipients }),
  };
}

const isForward = ({ mode, data }: ComposerRouteParams) =>
  mode === 'forward' || data?.referenceAction === 'forward';

export const judge = (
  undecided: Undecided,
  params: ComposerRouteParams,
  state: WithAddresses,
): SenderVerdict => judgeSender(undecided, getAddressBook(state), { isForward: isForward(params) });

const withoutSender = ({ recipients }: Undecided): Undecided | undefined => recipients && { recipients };

/** Uses this sender from now on. */
export const chooseSender = (form: ComposerForm, selectedFrom: FromOption): ComposerForm => ({
  ...form,
  selectedFrom,
  undecided: form.undecided && withoutSender(form.undecided),
});

const isSameSender = (one: FromOption, other: FromOption) =>
  one.id === other.id && one.name === other.name && one.address === other.address;

/** Removes the user's own addresses from an answer to all. They were added while they weren't known. */
function leaveOutOwn(form: ComposerForm, recipients: readonly string[], state: WithAddresses): ComposerForm {
  const own = new Set(listOwnAddresses(state).map((address) => address.toLowerCase()));
  const isOwn = (address: string) => recipients.includes(address) && own.has(address.toLowerCase());
  return (['to', 'cc'] as const).reduce(
    (now, field) =>
      changeRecipients(
        now,
        field,
        now[field].filter(({ address }) => !isOwn(address)),
      ),
    form,
  );
}

/** Decides what can be decided with the addresses that are known now. Returns the same form if nothing changes. */
export function decide(form: ComposerForm, params: ComposerRouteParams, state: WithAddresses): ComposerForm {
  const { undecided } = form;
  if (!undecided) return form;
  const next = undecided.recipients ? leaveOutOwn(form, undecided.recipients, state) : form;
  if (!undecided.from && !undecided.answered) return next;
  const { is, sender } = judge(undecided, params, state);
  if (is === 'decided') return chooseSender(next, sender);
  return isSameSender(next.selectedFrom, sender) ? next : { ...next, selectedFrom: sender };
}
