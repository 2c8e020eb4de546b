import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import type { RouteParams } from '@/navigation/paths';
import { ReaderContent } from './ReaderContent';

/** Shows one message. With other route parameters the screen starts anew and keeps no state. */
export function Reader({ route: { params } }: NativeStackScreenProps<RouteParams, 'Reader'>) {
  const { mailboxId, emailId, v2vUnlocked, passwordEncryption } = params;
  const proof = v2vUnlocked ? 'account' : passwordEncryption ? 'sender' : 'none';
  return <ReaderContent key={`${mailboxId}:${emailId}:${proof}`} params={params} />;
}
