/*
 * Loads a captcha's page in a frame and turns the page's messages into calls to its owner. The
 * frame is there from the start but unseen; the message "open" uncovers it. A token, a closing or
 * a failure is only reported: the component doesn't take itself away, so its owner has to. A token
 * may also come without the captcha ever opening.
 */
import { useCallback, useEffect, useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native';
import { APP_PRODUCTION_HOSTNAME, CAPTCHA_PAGE_URL } from '@/deployment/environment';
import { CaptchaFrame } from '@/platform/captchaFrame';
import { Layer, useDialog, useIsCovered } from '@/ui/layers';
import { readCaptchaMessage } from './captchaStage';

interface HCaptchaProps {
  siteKey: string;
  onVerify: (token: string) => void;
  onClose: () => void;
  /**
   * Gets "loading-timeout", the reason that the page gave, or the frame's own load error.
   */
  onError: (message: string) => void;
  languageCode?: string;
  theme?: 'light' | 'dark';
  host?: string;
  /** The colour behind an open captcha. */
  backgroundColor?: string;
  showLoading?: boolean;
}

/** If the captcha's page reports nothing for this long, the captcha has failed. */
const LOADING_LIMIT_MS = 20_000;

/** Stays hidden until its page has something to show, then covers the whole window. */
export function HCaptcha({
  siteKey,
  onVerify,
  onClose,
  onError,
  languageCode = 'en',
  theme = 'light',
  host = APP_PRODUCTION_HOSTNAME,
  backgroundColor = 'rgba(0, 0, 0, 0.3)',
  showLoading = false,
}: HCaptchaProps) {
  // Never goes back to false, so an opened captcha stays visible until it is unmounted.
  const [isOpen, setIsOpen] = useState(false);

  // `useIsCovered` stands first because a hook must run in every render; behind `!isOpen ||` it
  // would be skipped while the page loads.
  const isOutOfReach = useIsCovered() || !isOpen;
  const dialog = useDialog({ isActive: !isOutOfReach, onRequestClose: onClose });

  useEffect(() => {
    // The limit ends with the opening, so the user may take any time to solve it. A changed
    // `onError` starts the 20 seconds again, so owners should pass a stable function.
    if (isOpen) return;
    const timer = setTimeout(() => onError('loading-timeout'), LOADING_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [isOpen, onError]);

  const handleMessage = useCallback(
    (text: string) => {
      // Text that yields no message is ignored. Any message other than the three kinds below
      // counts as a failure.
      const message = readCaptchaMessage(text);
      if (message?.kind === 'open') setIsOpen(true);
      else if (message?.kind === 'token') onVerify(message.token);
      else if (message?.kind === 'closed') onClose();
      else if (message) onError(message.reason);
    },
    [onVerify, onClose, onError],
  );

  // With the size "invisible" hCaptcha shows no checkbox, only a challenge if it wants one.
  const query = new URLSearchParams({ sitekey: siteKey, size: 'invisible', hl: languageCode, theme, host });
  return (
    <Layer
      dialog={dialog}
      isCovered={isOutOfReach}
      aria-label="Verification"
      style={[styles.window, isOpen && { backgroundColor }]}
    >
      {isOpen && (
        <Pressable
          style={StyleSheet.absoluteFill}
          onPress={onClose}
          accessibilityRole="button"
          accessibilityLabel="Close verification"
        />
      )}
      {showLoading && !isOpen && <ActivityIndicator accessibilityLabel="Loading verification" />}
      <View style={[styles.frame, !isOpen && styles.unseen]}>
        <CaptchaFrame url={`${CAPTCHA_PAGE_URL}?${query}`} onMessage={handleMessage} onLoadError={onError} />
      </View>
    </Layer>
  );
}

const styles = StyleSheet.create({
  window: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  // The challenge is made for phones. A press on the space around it closes it.
  frame: { width: '100%', maxWidth: 420, height: '80%', maxHeight: 640 },
  unseen: { opacity: 0 },
});
