export { Avatar } from './Avatar';
export { getFirstCharacter, isEmoji } from './firstCharacter';
export { draftGradientColors, type GradientPair, gradients, shortAliasGradientColors } from './gradients';
export { useGradient } from './useGradient';
