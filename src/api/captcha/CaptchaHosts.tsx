import { useCallback, useEffect, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { HCAPTCHA_SITE_KEY } from '@/deployment/environment';
import { registerIdentityCaptcha } from '../identity/gate';
import { CaptchaGate } from './CaptchaGate';
import { sendCaptchaGateRef } from './captchaGates';
import {
  type OpenCaptcha,
  openCaptcha,
  raiseCaptchaStage,
  type StagedCaptcha,
  stagedCaptchas,
} from './captchaStage';
import { HCaptcha } from './HCaptcha';

/**
 * Mounted once beside the navigator. It shows every captcha, and answers those of requests without a screen of their
 * own. It shows one of these at a time: a newer one closes the one before.
 */
export function IdentityCaptchaHost() {
  const captchas = useSyncExternalStore(stagedCaptchas.listen, stagedCaptchas.get, stagedCaptchas.get);

  useEffect(() => {
    const lowerStage = raiseCaptchaStage();
    let pending: OpenCaptcha | null = null;
    registerIdentityCaptcha((siteKey, signal) => {
      pending?.close();
      const captcha = openCaptcha(siteKey);
      pending = captcha;
      signal?.addEventListener('abort', captcha.close);
      return captcha.answer;
    });
    return () => {
      registerIdentityCaptcha(null);
      lowerStage();
    };
  }, []);

  if (captchas.length === 0) return null;
  return (
    <View style={styles.stage} pointerEvents="box-none">
      {captchas.map((captcha) => (
        <Captcha key={captcha.id} {...captcha} />
      ))}
    </View>
  );
}

function Captcha({ siteKey, languageCode, end }: StagedCaptcha) {
  const close = useCallback(() => end(null), [end]);
  const fail = useCallback(
    (message: string) => {
      console.warn('[Identity] captcha failed', message);
      end(null);
    },
    [end],
  );
  return (
    <HCaptcha siteKey={siteKey} languageCode={languageCode} onVerify={end} onClose={close} onError={fail} />
  );
}

/** Mounted once by the root. The composer sends mail through this gate. */
export function SendCaptchaHost() {
  return <CaptchaGate ref={sendCaptchaGateRef} siteKey={HCAPTCHA_SITE_KEY.sendSubmit} />;
}

const styles = StyleSheet.create({
  // Above sheets and toasts, below the app lock at 9998.
  stage: { ...StyleSheet.absoluteFill, zIndex: 9000, elevation: 9000 },
});
