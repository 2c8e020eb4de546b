export { getDeviceId } from '@/app/push/deviceData';

/** Part of every body that begins a session. */
export const getPlatform = () => 'android' as const;
