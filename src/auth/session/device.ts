export { getDeviceId } from '@/accounts/pushRegistration';

/** Part of every body that begins a session. */
export const getPlatform = () => 'android' as const;
