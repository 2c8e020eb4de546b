import { guardAccount } from '@/accounts/accountGuard';
import { ANEW, askAfterChange } from '@/api/anew';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import type { SignatureRecord } from '../types';
import { type SignatureSaveBody, signatureApi } from './signatureApi';

const { createSignature, updateSignature, deleteSignature, getSignatures } = signatureApi.endpoints;

/** "left": another account is on screen by now. */
export type SignatureOutcome = 'done' | 'refused' | 'left';

/** Whether the list holds what was to be saved, and nothing else of it. */
const isSame = (record: SignatureRecord, { aliases, ...body }: SignatureSaveBody): boolean =>
  record.aliases.join() === aliases.join() &&
  Object.entries(body).every(([name, value]) => Reflect.get(record, name) === value);

/** Without an id it makes a new one. When the answer was lost, the list tells whether the signature arrived. */
export const saveSignature =
  (id: string | undefined, body: SignatureSaveBody): AppThunk<Promise<SignatureOutcome>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const known = new Set(getState().signature.data.map((signature) => signature.id));
    const { error } = await dispatch(
      id === undefined
        ? createSignature.initiate(body, { track: false })
        : updateSignature.initiate({ id, ...body }, { track: false }),
    );
    if (!guard.isCurrent()) return 'left';
    // Another device has deleted it: what was written here would be lost with it.
    if (id !== undefined && (error as Partial<ApiError>)?.status === 404) {
      return dispatch(saveSignature(undefined, body));
    }
    if (error && !isOutage(error as Partial<ApiError>)) return 'refused';

    const read = () => dispatch(getSignatures.initiate(undefined, ANEW));
    const { isSuccess } = await askAfterChange(guard, read);
    if (!guard.isCurrent()) return 'left';
    const isOwn = (record: SignatureRecord) => (id === undefined ? !known.has(record.id) : record.id === id);
    const isHeld = getState().signature.data.some((record) => isOwn(record) && isSame(record, body));
    return !error || (isSuccess && isHeld) ? 'done' : 'refused';
  };

/** One that has gone already, because an answer was lost or another device was faster, is deleted as well. */
export const removeSignature =
  (id: string): AppThunk<Promise<SignatureOutcome>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { error } = await dispatch(deleteSignature.initiate(id, { track: false }));
    const failure = error as Partial<ApiError> | undefined;
    if (!guard.isCurrent()) return 'left';
    if (failure && failure.status !== 404 && !isOutage(failure)) return 'refused';

    const read = () => dispatch(getSignatures.initiate(undefined, ANEW));
    const { isSuccess } = await askAfterChange(guard, read);
    if (!guard.isCurrent()) return 'left';
    const isListed = getState().signature.data.some((signature) => signature.id === id);
    return !error || (isSuccess && !isListed) ? 'done' : 'refused';
  };
