/*
 * Shows the words of a seed phrase in a numbered grid and lets the user save them to a file or
 * copy them. The words are joined once, and the file, the check for an earlier save and the copy
 * row all use that same string. The main button saves first and calls onComplete afterwards,
 * either from the alert that reports the result or at once if this phrase is already saved.
 * Copying is independent of this and never completes the step.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { hideInRecentApplications } from '@/platform/recentApplications';
import { VorlixAlert } from '@/ui/alerts';
import { Button, Touchable } from '@/ui/controls';
import { useHaptics } from '@/ui/hooks';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { copyText } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import { StepPage } from '../wizard/StepPage';
import { isSeedPhraseSaved, saveSeedPhraseFile } from './seedPhraseFile';

const COPIED_MS = 2000;
const NOT_COPIED = 'The phrase could not be copied. Write it down instead.';

interface SeedPhraseStepProps {
  /** The account's address, which the saved file names. */
  email: string;
  /**
   * The order matters: it gives the numbers in the grid and the order in the joined phrase.
   */
  seedPhrase: readonly string[];
  /** What the user has to know about these words before writing them down. */
  notice?: string;
  /**
   * Set by the caller while it works on the completion. Like a running download, it shows the main
   * button as loading and disables the other one.
   */
  isCompleting?: boolean;
  onComplete: () => void;
  /**
   * Without this callback the button for an own phrase isn't shown.
   */
  onUseOwnSeedPhrase?: () => void;
}

/** Shows the new phrase. The user has to keep it: the service doesn't have it. */
export function SeedPhraseStep({
  email,
  seedPhrase,
  notice,
  isCompleting = false,
  onComplete,
  onUseOwnSeedPhrase,
}: SeedPhraseStepProps) {
  // The function is itself the effect: it runs on mount, and what it returns, if anything, is the
  // cleanup on unmount.
  useEffect(hideInRecentApplications, []);
  const [isDownloading, setIsDownloading] = useState(false);
  const phrase = seedPhrase.join(' ');
  const isBusy = isDownloading || isCompleting;

  const handleDownloadAndProceed = async () => {
    // A user who comes back and presses again goes straight on, without a second file. The check
    // covers address and phrase together, so a new phrase is written even for the same address.
    if (isSeedPhraseSaved(email, phrase)) return onComplete();
    setIsDownloading(true);
    // This needs no try/finally to reset the loading state, because saveSeedPhraseFile turns its
    // errors into the kind 'failed' instead of throwing.
    const saving = await saveSeedPhraseFile(email, phrase);
    setIsDownloading(false);
    // Without the file the user may lose the account together with the password. "OK" stays on this step, where the
    // phrase can be copied.
    const unsaved = [{ text: 'OK' }, { text: 'Continue without the file', onPress: onComplete }];
    // In every case onComplete waits for a button in the alert, so the user sees the result before
    // the step changes.
    switch (saving.kind) {
      case 'saved':
        // The name comes from the result rather than from the address, since a number is added
        // when the name is taken, as in "… (1).txt".
        return VorlixAlert.alert('Success', `Seed phrase saved to Downloads folder:\n${saving.fileName}`, [
          { text: 'OK', onPress: onComplete },
        ]);
      case 'failed':
        return VorlixAlert.alert('Error', 'Failed to save seed phrase. Please try again.', unsaved);
      case 'not-permitted':
        return VorlixAlert.alert(
          'Permission Required',
          'Storage permission is required to save the file',
          unsaved,
        );
    }
  };

  return (
    <StepPage
      title="Save your Seed Phrase"
      subtitle="Save all the words in the correct order and keep them private"
      footer={
        <>
          <Button title="Download & Proceed" fullWidth loading={isBusy} onPress={handleDownloadAndProceed} />
          {onUseOwnSeedPhrase && (
            <Button
              title="Use your own seed phrase"
              variant="secondary"
              fullWidth
              disabled={isBusy}
              onPress={onUseOwnSeedPhrase}
            />
          )}
        </>
      }
    >
      {notice && (
        <Typography accessibilityRole="alert" weight="600" style={styles.notice}>
          {notice}
        </Typography>
      )}
      <Typography accessibilityRole="header" weight="600" align="center" style={styles.heading}>
        Your Seed Phrase
      </Typography>
      <View role="list" style={styles.words}>
        {seedPhrase.map((word, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a phrase may hold a word twice; the place tells them apart
          <Word key={index} word={word} position={index + 1} />
        ))}
      </View>
      <CopyRow phrase={phrase} />
    </StepPage>
  );
}

/**
 * The position counts from 1 and is padded to two digits: 1 becomes "01" and 12 stays "12".
 */
function Word({ word, position }: { word: string; position: number }) {
  const { colors } = useTheme();
  return (
    <View role="listitem" style={styles.cell}>
      <View style={[styles.word, { backgroundColor: colors.bgSurface }]}>
        <Typography variant="caption" color={colors.textTertiary} style={styles.position}>
          {String(position).padStart(2, '0')}
        </Typography>
        <Typography variant="description" weight="500" align="center" numberOfLines={1}>
          {word}
        </Typography>
      </View>
    </View>
  );
}

function CopyRow({ phrase }: { phrase: string }) {
  const { colors } = useTheme();
  const haptics = useHaptics();
  const [isCopied, setIsCopied] = useState(false);
  // A ref, because the unmount cleanup needs the latest timer and a change of it needs no render.
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Leaving the step within the two seconds cancels the reset. If nothing was copied, clearTimeout
  // gets undefined and does nothing.
  useEffect(() => () => clearTimeout(timer.current), []);

  const handleCopyToClipboard = async () => {
    // A failed copy stops here, so neither the haptics nor the label claims a success.
    if (!(await copyText(phrase, { isSecret: true, failure: NOT_COPIED }))) return;
    haptics.triggerLight();
    // Another copy while the label shows still gives haptic feedback but doesn't extend the time:
    // after copies at 0 and 1500 ms the label goes back at 2000 ms.
    if (isCopied) return;
    setIsCopied(true);
    timer.current = setTimeout(() => setIsCopied(false), COPIED_MS);
  };
  return (
    <Touchable onPress={handleCopyToClipboard} style={styles.copy}>
      <Glyph name={isCopied ? 'copy-check' : 'copy'} size={20} color={colors.textSecondary} />
      <Typography accessibilityLiveRegion="polite" variant="description" color={colors.textSecondary}>
        {isCopied ? 'Copied to clipboard' : 'Copy seed phrase'}
      </Typography>
    </Touchable>
  );
}

/**
 * Three cells of 33.33% fill a row. Their padding of 4 leaves 8 between words, and the margin of
 * -4 takes back the outer 4. A gap on the row would push the third cell onto the next line.
 */
const styles = StyleSheet.create({
  notice: { marginBottom: 24 },
  heading: { marginBottom: 12 },
  words: { flexDirection: 'row', flexWrap: 'wrap', margin: -4 },
  cell: { width: '33.33%', padding: 4 },
  word: { height: 48, justifyContent: 'center', borderRadius: 12, paddingHorizontal: 4 },
  position: { position: 'absolute', left: 6, top: 3, fontSize: 10, lineHeight: 14 },
  copy: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    minHeight: 48,
    marginTop: 12,
  },
});
