/*
 * Shows a floating bar that plays a message as speech, with pause, skips, remaining time and
 * progress. `PlayerBar` decides whether a player exists at all; `Player` creates the speech player
 * in an effect, mirrors its reported state into React and closes it on unmount. The buttons act on
 * the speech player through a ref, and what they change comes back through `onState`. Finishing,
 * failing and the close button all end in the parent's `onClose`.
 */
import { useIsFocused } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { securitySelectors } from '@/auth/lock';
import { moveFocus } from '@/platform/keyboardFocus';
import { useAppSelector } from '@/store/hooks';
import { Touchable } from '@/ui/controls';
import { GlassControl } from '@/ui/glass';
import { useStableCallback } from '@/ui/hooks';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { keepToastsAbove, showErrorToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import { createSpeechPlayer, formatRemainingTime, SILENCE } from './speechPlayer';

interface PlayerBarProps {
  /** An MP3. A new one replaces the one that is playing. */
  base64: string | null;
  visible: boolean;
  /** Distance from the bottom of the screen. */
  bottom: number;
  /**
   * The bar can't hide itself. The parent has to react by clearing `visible` or `base64`.
   */
  onClose: () => void;
}

/** The player of a message that is read aloud. It floats above the bottom of the screen. */
export function PlayerBar({ base64, visible, ...bar }: PlayerBarProps) {
  // The key makes a new recording mount a new `Player`, so the old one is closed and the state
  // starts again from `SILENCE`.
  return visible && base64 ? <Player key={base64} base64={base64} {...bar} /> : null;
}

function Player({ base64, bottom, onClose }: Omit<PlayerBarProps, 'visible'> & { base64: string }) {
  const { colors, isDark } = useTheme();
  const [state, setState] = useState(SILENCE);
  // Keeps its identity when the parent passes a new `onClose`. Otherwise the effect below would
  // run again and restart the speech from the beginning.
  const close = useStableCallback(onClose);
  const player = useRef<ReturnType<typeof createSpeechPlayer>>(undefined);
  useEffect(() => {
    const speech = createSpeechPlayer(base64, {
      onState: setState,
      onFinished: close,
      // The message comes before closing, as the bar disappears without any other explanation.
      onFailed: () => {
        showErrorToast('Failed to generate audio');
        close();
      },
    });
    player.current = speech;
    return () => speech.close();
  }, [base64, close]);

  const playButton = useRef<View>(null);
  // Moves the focus once for each mounted player, so keyboard users land on the play button when a
  // recording appears.
  useEffect(() => moveFocus(playButton.current, 'outsideDialogs'), []);

  const isLocked = useAppSelector(securitySelectors.isLockShown);
  const isInSight = useIsFocused();
  // Holds the speech while the lock screen is shown or another screen has the focus. It must stay
  // below the effect that creates the player: effects run in order, and on the first run
  // `player.current` would still be undefined.
  useEffect(() => player.current?.hold(isLocked || !isInSight), [isLocked, isInSight]);

  // Lifts toasts above the bar: with `bottom` at 20 they keep 20 + 58 = 78 free. What
  // `keepToastsAbove` returns serves as the effect's cleanup, so the space is given back when the
  // screen loses focus or the bar goes.
  useEffect(() => (isInSight ? keepToastsAbove(bottom + HEIGHT) : undefined), [isInSight, bottom]);

  const { isPlaying, position, duration } = state;
  // At 15 of 60 the result is 0.25, a width of 25%. A duration of 0 would make the division
  // meaningless, and a position beyond the end must not exceed the track.
  const progress = duration > 0 ? Math.min(1, position / duration) : 0;
  const ink = isDark ? colors.buttonPrimary2 : colors.buttonPrimary;
  return (
    <View style={[styles.band, { bottom }]}>
      <View
        role="group"
        aria-label="Read aloud"
        style={[styles.bar, { shadowColor: colors.staticBlack, shadowOpacity: isDark ? 0.4 : 0.16 }]}
      >
        <GlassControl
          isInteractive={false}
          cornerRadius={20}
          padding={0}
          nativeFillColor={colors.bgSurface}
          style={[styles.glass, { borderColor: isDark ? 'rgba(255,255,255,0.16)' : 'rgba(0,0,0,0.1)' }]}
        />
        <Touchable
          ref={playButton}
          accessibilityLabel={isPlaying ? 'Pause' : 'Play'}
          hitSlop={8}
          onPress={() => player.current?.toggle()}
        >
          <Glyph name={isPlaying ? 'pause' : 'play'} size={30} color={ink} />
        </Touchable>
        <Typography role="timer" weight="600" style={styles.time}>
          {formatRemainingTime(state)}
        </Typography>
        <View aria-hidden style={[styles.track, { backgroundColor: colors.bgSearchMobile }]}>
          <View
            style={[styles.heard, { backgroundColor: colors.textPrimary, width: `${progress * 100}%` }]}
          />
        </View>
        <View style={styles.skips}>
          <Touchable
            accessibilityLabel="Rewind 10 seconds"
            hitSlop={SKIP_TOUCH}
            onPress={() => player.current?.rewind()}
          >
            <Glyph name="rewind" size={24} color={colors.staticBlackToWhite} />
          </Touchable>
          <Touchable
            accessibilityLabel="Forward 10 seconds"
            hitSlop={SKIP_TOUCH}
            onPress={() => player.current?.forward()}
          >
            <Glyph name="rewind" size={24} color={colors.staticBlackToWhite} style={styles.turned} />
          </Touchable>
        </View>
        <Touchable accessibilityLabel="Close player" hitSlop={12} onPress={close}>
          <Glyph name="cross" size={16} color={colors.textPrimary} />
        </Touchable>
      </View>
    </View>
  );
}

/**
 * The play glyph of 30 plus the bar's padding of 14 above and below. It has to change along with
 * either of them, or toasts will overlap the bar or float too high.
 */
const HEIGHT = 58;
/**
 * The buttons stand 10 apart, so 5 on each side lets their touch areas meet without overlapping.
 */
const SKIP_TOUCH = { top: 10, bottom: 10, left: 5, right: 5 };

/**
 * `band` takes no touches itself but leaves them to its children. `turned` makes the forward
 * symbol out of the rewind glyph.
 */
const styles = StyleSheet.create({
  band: { position: 'absolute', left: 16, right: 16, pointerEvents: 'box-none' },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 14,
    borderRadius: 20,
    shadowRadius: 16,
    shadowOffset: { width: 0, height: 6 },
    elevation: 8,
  },
  // With an elevation, Android would draw the glass over the bar's buttons.
  glass: { ...StyleSheet.absoluteFill, borderWidth: 1, elevation: 0, pointerEvents: 'none' },
  time: { fontSize: 15, lineHeight: 20, fontVariant: ['tabular-nums'] },
  track: { flex: 1, height: 6, borderRadius: 3, overflow: 'hidden' },
  heard: { height: 6, borderRadius: 3 },
  turned: { transform: [{ rotate: '180deg' }] },
  skips: { flexDirection: 'row', gap: 10 },
});
