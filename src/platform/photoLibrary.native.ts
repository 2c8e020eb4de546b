/*
 * Takes the photo library from React Native's native modules; a missing one becomes null.
 */
import { NativeModules } from 'react-native';
import type { PhotoLibrary } from './photoLibrary';

export const photoLibrary: PhotoLibrary | null = NativeModules.PhotoLibraryModule ?? null;
