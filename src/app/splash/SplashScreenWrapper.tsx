import { securitySelectors } from '@/auth/lock/securitySelectors';
import { useAppSelector } from '@/store/hooks';
import { LottieSplashScreen } from './LottieSplash';

interface SplashScreenWrapperProps {
  isAppReady: boolean;
  onFinish: () => void;
}

/** A locked application needs no mail to be ready: its first screen is the lock. */
export function SplashScreenWrapper({ isAppReady, onFinish }: SplashScreenWrapperProps) {
  const isLocked = useAppSelector(securitySelectors.isLockShown);
  return <LottieSplashScreen appReady={isAppReady || isLocked} onFinish={onFinish} />;
}
