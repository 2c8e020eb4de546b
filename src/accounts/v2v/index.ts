export {
  decryptV2VMessageForUser,
  getDerivePathByAddress,
  getV2VDerivePathForMessage,
  normalizeAddress,
} from './decryptMessage';
export { canUnlockV2VKeys, getV2VPrivateKey } from './sessionKeys';
