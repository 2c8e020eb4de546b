export { Avatar } from './Avatar';
export { getFirstCharacter, isEmoji } from './firstCharacter';
export { draftGradientColors, gradients, shortAliasGradientColors } from './gradients';
export { useGradient } from './useGradient';
