/** From the top left to the bottom right. */
export type GradientPair = readonly [string, string];

/** A name selects its pair by index. A change of their order or number would change everybody's colours. */
export const gradients: readonly GradientPair[] = [
  ['#5887FF', '#FFA0FB'],
  ['#FE71CE', '#FF9191'],
  ['#5C80FF', '#ADFF5C'],
  ['#36FFCB', '#4E6BFF'],
  ['#7DCFFF', '#C091FF'],
  ['#FFC122', '#FF52CF'],
  ['#68E562', '#42D2FF'],
  ['#89B2FF', '#FF83A8'],
  ['#FA57FE', '#FFE55F'],
  ['#64A5CC', '#9974CC'],
  ['#683765', '#233468'],
];

export const draftGradientColors: GradientPair = ['#64A5CC', '#9A74CC'];
export const shortAliasGradientColors: GradientPair = ['#683765', '#233468'];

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
