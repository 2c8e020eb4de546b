import { addToDevice } from './vorlixDevice';

export type RemoteValues = Readonly<Record<string, string>>;

let answer: RemoteValues | null | undefined;
if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') {
  addToDevice({
    setRemoteConfig: (values) => {
      answer = values;
    },
  });
}

/** Whether this build has a configuration service. Without one the defaults apply. */
export const hasRemoteConfig = (): boolean => answer !== undefined;

/** Asks the service for the current values. `defaults` apply where it sets none. */
export async function fetchRemoteConfig(defaults: RemoteValues): Promise<RemoteValues> {
  if (answer === null) throw new Error('The configuration service can’t be reached');
  return { ...defaults, ...answer };
}
