import { useRef } from 'react';
import type { MailAddress } from '@/mail/records';
import { useOnDemand, useStableCallback } from '@/ui/hooks';
import { BlockSenderBottomSheet, type BlockSenderHandle } from './BlockSenderBottomSheet';

/** Asks whether a sender is to be blocked. The screen renders `blockSheet`. */
export function useBlockSheet() {
  const sheet = useRef<BlockSenderHandle>(null);
  const [isMounted, mount] = useOnDemand();
  return {
    askToBlock: useStableCallback(async (sender: MailAddress) => {
      await mount();
      sheet.current?.present(sender);
    }),
    blockSheet: isMounted && <BlockSenderBottomSheet ref={sheet} />,
  };
}
