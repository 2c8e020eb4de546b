/*
 * Shows the player bar above the tab bar and, once `areSheetsMounted` is set, the three sheets. It
 * keeps no state: everything comes from `useAiTools`, whose objects are spread into the props.
 */
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { LanguageSelectBottomSheet, PlayerBar, SummarizerBottomSheet, TranslateBottomSheet } from '@/mail/ai';
import { getReaderTabBarNavMetrics } from '../tabBar/navMetrics';
import type { useAiTools } from './useAiTools';

const ABOVE_TAB_BAR = 84;

export function AiTools(tools: ReturnType<typeof useAiTools>) {
  const { summary, translations, voice, areSheetsMounted } = tools;
  // The clearance depends on the device's bottom inset, so the bar moves up with it.
  const { clearance } = getReaderTabBarNavMetrics(useSafeAreaInsets().bottom);
  return (
    <>
      <PlayerBar {...voice.player} bottom={ABOVE_TAB_BAR + clearance} />
      {areSheetsMounted && (
        <>
          <SummarizerBottomSheet {...summary.sheet} />
          <TranslateBottomSheet {...translations.translation} />
          <LanguageSelectBottomSheet {...translations.languages} />
        </>
      )}
    </>
  );
}
