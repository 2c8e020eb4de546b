import { NotificationsPermissionOverlay } from './NotificationsPermissionOverlay';
import { usePushNotifications } from './usePushNotifications';

/** Registers the device for notifications, and first asks the user for permission. */
export function PushRegistration() {
  const { registerDevice } = usePushNotifications();
  return <NotificationsPermissionOverlay onAllowed={registerDevice} />;
}
