/*
 * Phones use the library's gradient directly, under the browser version's type.
 */
import { LinearGradient as LibraryGradient } from 'expo-linear-gradient';
import type { GradientView } from './gradient';

export const LinearGradient: GradientView = LibraryGradient;
