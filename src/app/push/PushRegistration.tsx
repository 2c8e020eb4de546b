import { NotificationsPermissionOverlay } from './NotificationsPermissionOverlay';
import { usePushNotifications } from './usePushNotifications';

/** Registers the device for messages, and asks first whether they may be announced. */
export function PushRegistration() {
  const { registerDevice } = usePushNotifications();
  return <NotificationsPermissionOverlay onAllowed={registerDevice} />;
}
