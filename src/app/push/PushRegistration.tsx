import { NotificationsPermissionOverlay } from './NotificationsPermissionOverlay';
import { useDeviceRegistration } from './usePush';

/** Registers the device for messages, and asks first whether they may be announced. */
export function PushRegistration() {
  const register = useDeviceRegistration();
  return <NotificationsPermissionOverlay onAllowed={register} />;
}
