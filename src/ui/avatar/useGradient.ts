import { type GradientPair, gradients } from './gradients';

/**
 * A name has the same colours on every screen and device. This is no hook in spite of its name, and may be called
 * anywhere.
 */
export function useGradient(name: string): GradientPair {
  let hash = 0;
  const text = name.trim();
  for (let index = 0; index < text.length; index++) {
    hash = (Math.imul(hash, 31) + text.charCodeAt(index)) | 0;
  }
  return gradients[Math.abs(hash) % gradients.length]!;
}
