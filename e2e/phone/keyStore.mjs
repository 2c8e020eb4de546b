/**
 * The phone's key store, as expo-secure-store reaches it. It asks for a fingerprint only for values that were stored
 * with that option. `finger` is the user's answer: "right", or "none" to cancel.
 */
export function createKeyStore(values, { finger }) {
  const sensor = { finger };
  const getName = (key, { keychainService = 'key_v1' }) => `${keychainService}-${key}`;
  const ask = () => {
    if (sensor.finger === 'right') return;
    throw new Error('Could not Authenticate the user: User canceled the authentication');
  };
  function read(key, options) {
    const item = values.get(getName(key, options));
    if (item?.isGuarded) ask();
    return item?.value ?? null;
  }
  function write(value, key, options) {
    const isGuarded = options.requireAuthentication === true;
    if (isGuarded) ask();
    values.set(getName(key, options), { value, isGuarded });
  }
  return {
    sensor,
    module: {
      canUseBiometricAuthentication: () => sensor.finger !== undefined,
      getValueWithKeyAsync: async (key, options) => read(key, options),
      getValueWithKeySync: read,
      setValueWithKeyAsync: async (value, key, options) => write(value, key, options),
      setValueWithKeySync: write,
      deleteValueWithKeyAsync: async (key, options) => void values.delete(getName(key, options)),
    },
  };
}
