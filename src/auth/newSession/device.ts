export { getDeviceId } from '@/accounts/pushRegistration';

/** Sent with every request that begins a session. */
export const getPlatform = () => 'android' as const;
