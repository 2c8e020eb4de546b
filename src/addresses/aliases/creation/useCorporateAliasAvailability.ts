import { userSelectors } from '@/accounts/userSelectors';
import { ASK_SERVICE } from '@/api/freshAnswers';
import type { ApiError } from '@/api/types';
import { useAppDispatch } from '@/store/hooks';
import type { AppThunk } from '@/store/state';
import { aliasApi } from '../aliasApi';
import { getCorporateAddressAvailabilityError } from '../corporateAddress';

/**
 * Says why a member can't have this address, or null. If the service doesn't answer, the user may go on: it checks
 * again when it creates the address.
 */
export const checkCorporateAvailability =
  (localPart: string): AppThunk<Promise<string | null>> =>
  async (dispatch, getState) => {
    const domainId = getState().user.data?.domainId;
    if (!domainId || !userSelectors.isEnterprise(getState())) return null;
    const question = { domainId, username: localPart.trim().toLowerCase() };
    const { error } = await dispatch(
      aliasApi.endpoints.checkDomainAddressAvailability.initiate(question, ASK_SERVICE),
    );
    return error ? getCorporateAddressAvailabilityError(error as ApiError) : null;
  };

export function useCorporateAliasAvailability(): (localPart: string) => Promise<string | null> {
  const dispatch = useAppDispatch();
  return (localPart) => dispatch(checkCorporateAvailability(localPart));
}
