export { Avatar } from './Avatar';
export { getFirstCharacter, isEmoji } from './firstCharacter';
export { draftGradientColors, gradients, shortAliasGradientColors, useGradient } from './gradients';
