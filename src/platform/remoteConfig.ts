import { addToDevice } from './vorlixDevice';

/** Every value as text. */
export type RemoteValues = Readonly<Record<string, string>>;

let answer: RemoteValues | null | undefined;
if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') {
  addToDevice({
    setRemoteConfig: (values) => {
      answer = values;
    },
  });
}

/** Whether this build knows a configuration service; without one its own values hold. */
export const hasRemoteConfig = (): boolean => answer !== undefined;

/** The values in force after asking the service, with `defaults` for what it does not set. */
export async function fetchRemoteConfig(defaults: RemoteValues): Promise<RemoteValues> {
  if (answer === null) throw new Error('The configuration service can’t be reached');
  return { ...defaults, ...answer };
}
