/*
 * Connects `submitAliasCreation` to the screen: it supplies the captcha gate's `run`, then turns
 * the outcome into haptics and toasts. The outcome is also returned, so that the form can place a
 * field error itself. The caller has to render a captcha gate with `captchaGateProps`.
 */
import { useSensitiveAction } from '@/api/captcha';
import { HCAPTCHA_SITE_KEY } from '@/deployment/environment';
import { useAppDispatch } from '@/store/hooks';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { showErrorToast, showInfoToast, showSuccessToast } from '@/ui/toasts';
import { CREATION_HOSTS, type CreationHostName } from './creationHosts';
import { type AddressWish, submitAliasCreation } from './submitAliasCreation';

/**
 * Creates addresses and shows the outcome as a toast. An error that belongs to a field is shown by the form while it is
 * open.
 */
export function useAliasCreation(host: CreationHostName) {
  const dispatch = useAppDispatch();
  const { triggerError, triggerSuccess } = useHaptics();
  const { run, captchaGateProps } = useSensitiveAction(HCAPTCHA_SITE_KEY.alias);

  const create = useStableCallback(async (wish: AddressWish, isAwaited: () => boolean) => {
    const outcome = await dispatch(
      submitAliasCreation(host, wish, run, (say) => showInfoToast(say('the address was created'))),
    );
    // Returns before any haptics or toast, because the outcome concerns an account that is no
    // longer active.
    if (outcome.kind === 'left') return outcome;
    const isCreated = outcome.kind === 'created';
    if (CREATION_HOSTS[host].hasHaptics) (isCreated ? triggerSuccess : triggerError)();
    if (isCreated) (outcome.isNoteLost ? showErrorToast : showSuccessToast)(outcome.text);
    else if (!outcome.field || !isAwaited()) showErrorToast(outcome.text);
    return outcome;
  });
  return { create, captchaGateProps };
}
