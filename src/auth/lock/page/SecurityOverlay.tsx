/*
 * Shows the PIN page while `isVisible` is true and a PIN is set, and passes it the countdown text
 * of a running block. Without a PIN there is nothing to ask, so it renders nothing and an effect
 * reports success instead. The page is wrapped in `AboveScreens` unless `useViewOverlay` is set.
 */
import { useEffect } from 'react';
import { useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { AboveScreens } from '@/ui/sheets';
import { securitySelectors } from '../securitySelectors';
import { PinLayer, type PinLayerProps } from './PinLayer';
import { useBlockCountdown } from './useBlockCountdown';

interface SecurityOverlayProps extends Partial<Omit<PinLayerProps, 'blockMessage' | 'onSuccess'>> {
  isVisible: boolean;
  onSuccess: () => void;
}

/** Asks for the PIN or a fingerprint, to unlock the application or to confirm a sensitive action. */
export function SecurityOverlay({
  isVisible,
  onSuccess,
  title = 'Enter PIN code',
  biometryPromptMessage = 'Confirm access',
  isVerification = false,
  useViewOverlay = false,
  allowBiometry = true,
  ...callbacks
}: SecurityOverlayProps) {
  const isPinSet = useAppSelector(securitySelectors.isPinSet);
  const blockMessage = useBlockCountdown();

  const isOpenDoor = isVisible && !isPinSet;
  const pass = useStableCallback(onSuccess);
  // Reporting waits for the effect because the callback may change a parent's state, which React
  // forbids during render. It also fires if the PIN is removed while the overlay is open.
  useEffect(() => {
    if (isOpenDoor) pass();
  }, [isOpenDoor, pass]);

  if (!isVisible || !isPinSet) return null;
  const page = (
    <PinLayer
      {...callbacks}
      onSuccess={onSuccess}
      title={title}
      biometryPromptMessage={biometryPromptMessage}
      isVerification={isVerification}
      useViewOverlay={useViewOverlay}
      allowBiometry={allowBiometry}
      blockMessage={blockMessage}
    />
  );
  return useViewOverlay ? page : <AboveScreens>{page}</AboveScreens>;
}
