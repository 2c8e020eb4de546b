import { securitySelectors } from '@/auth/lock/securitySelectors';
import { useAppSelector } from '@/store/hooks';
import { LottieSplashScreen } from './LottieSplash';

interface SplashScreenWrapperProps {
  isAppReady: boolean;
  onFinish: () => void;
}

/** While the application is locked, the splash doesn't wait for mail, because the lock page comes first. */
export function SplashScreenWrapper({ isAppReady, onFinish }: SplashScreenWrapperProps) {
  const isLocked = useAppSelector(securitySelectors.isLockShown);
  return <LottieSplashScreen appReady={isAppReady || isLocked} onFinish={onFinish} />;
}
