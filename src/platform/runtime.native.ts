import 'expo';
// Starts to watch whether the application's window is in front.
import './clipboard';
import { getRandomValues, randomUUID } from 'react-native-quick-crypto';
import { writeBigIntsAsText } from './bigIntJson';

export function installRandomSource(): void {
  Object.defineProperty(globalThis, 'crypto', { value: { getRandomValues, randomUUID }, configurable: true });
}

export function prepareRuntime(): void {
  writeBigIntsAsText();
}

export function allowFrame(_url: string): void {
  // On the phone, `WebPage` itself refuses every navigation.
}
