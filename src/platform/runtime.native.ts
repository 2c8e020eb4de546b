import 'expo';
// Watches from the start whether the application's window is in front.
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
  // The phone asks the application before a page goes anywhere.
}
