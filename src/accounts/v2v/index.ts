export {
  decryptV2VMessageForUser,
  getDerivePathByAddress,
  getV2VDerivePathForMessage,
  normalizeAddress,
  type V2VDecryptionInput,
} from './decryptMessage';
export { canUnlockV2VKeys, getV2VPrivateKey } from './sessionKeys';
