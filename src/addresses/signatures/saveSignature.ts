import { guardAccount } from '@/accounts/accountGuard';
import { type ChangeEnd, carryOut, notSent } from '@/api/changes';
import { ASK_SERVICE, askAfterChange } from '@/api/freshAnswers';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { askAddresses } from '../aliases/refetchAddresses';
import { keepOthers } from '../keepOthers';
import type { SignatureRecord } from '../types';
import { type SignatureSaveBody, signatureApi } from './signatureApi';

const { createSignature, updateSignature, deleteSignature, getSignatures } = signatureApi.endpoints;

/** All changes of signatures wait for each other: a new default changes the old one too. */
const SUBJECTS = ['signatures'];

/** Reads the signatures from the service; null if it doesn't answer. */
const askSignatures =
  (): AppThunk<Promise<readonly SignatureRecord[] | null>> => async (dispatch, getState) => {
    const read = () => dispatch(getSignatures.initiate(undefined, ASK_SERVICE));
    const { isSuccess, data } = await askAfterChange(guardAccount(getState), read);
    return isSuccess ? data.signatures : null;
  };

/** Whether the service's record has everything that was to be saved. */
const isSame = (record: SignatureRecord, { aliases, ...body }: SignatureSaveBody): boolean =>
  (record.aliases ?? []).join() === aliases.join() &&
  Object.entries(body).every(([name, value]) => Reflect.get(record, name) === value);

const isGone = (error: unknown) => (error as Partial<ApiError> | undefined)?.status === 404;

/**
 * Without an id it creates a signature. `opened` is the signature as the form showed it: what the user didn't change of
 * it stays as other devices have left it.
 */
export const saveSignature =
  (
    id: string | undefined,
    written: SignatureSaveBody,
    opened?: SignatureRecord,
  ): AppThunk<Promise<ChangeEnd>> =>
  (dispatch, getState) => {
    const guard = guardAccount(getState);
    let body = written;
    let knownIds = new Set<string>();
    const create = () => dispatch(createSignature.initiate(body, { track: false }));
    const update = (changedId: string) =>
      dispatch(updateSignature.initiate({ id: changedId, ...body }, { track: false }));
    return carryOut<unknown>({
      subjects: SUBJECTS,
      send: async () => {
        if (opened) {
          const signatures = await dispatch(askSignatures());
          if (!signatures || !guard.isCurrent()) return notSent();
          body = keepOthers<SignatureSaveBody>(
            written,
            opened,
            signatures.find((one) => one.id === id) ?? opened,
          );
          if (body.isDefault) body = { ...body, aliases: [] };
        }
        knownIds = new Set(getState().signature.data.map((signature) => signature.id));
        const save = () => (id === undefined ? create() : update(id));
        const answer = await save();
        if (!isGone(answer.error)) return answer;
        // 404: another device has deleted one of its aliases, or the signature itself, which is then created anew.
        const [addresses, signatures] = [await dispatch(askAddresses()), await dispatch(askSignatures())];
        if (!addresses || !signatures) return answer;
        body = {
          ...body,
          aliases: body.aliases.filter((alias) => addresses.some((known) => known.id === alias)),
        };
        return signatures.some((signature) => signature.id === id) ? save() : create();
      },
      holds: async () => {
        const signatures = await dispatch(askSignatures());
        const isOwn = (record: SignatureRecord) => record.id === id || !knownIds.has(record.id);
        return signatures?.some((record) => isOwn(record) && isSame(record, body)) ?? null;
      },
      whenRepeated: ['Signature limit reached'],
      whenDone: () => dispatch(askSignatures()),
    });
  };

/** Succeeds also if another device has deleted the signature already. */
export const removeSignature =
  (id: string): AppThunk<Promise<ChangeEnd>> =>
  (dispatch) =>
    carryOut({
      subjects: SUBJECTS,
      send: () => dispatch(deleteSignature.initiate(id, { track: false })),
      holds: async () => {
        const signatures = await dispatch(askSignatures());
        return signatures && !signatures.some((signature) => signature.id === id);
      },
      whenRepeated: [404],
      whenDone: () => dispatch(askSignatures()),
    });
