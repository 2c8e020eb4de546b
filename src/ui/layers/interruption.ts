import { createOccasion } from '@/platform/occasion';

const interruption = createOccasion('[Layers] Something stayed open over what came next:');

/**
 * For whatever lies open over the screens or gives their taps another meaning, such as a question, a menu or a selection. It
 * closes at once and unanswered: it was about what is on screen now, and about the account that is active now.
 */
export const onInterruption = interruption.listen;

/** Before something from outside is shown, and before the account changes. */
export const interrupt = interruption.announce;
