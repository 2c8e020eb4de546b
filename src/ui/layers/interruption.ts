import { createListeners } from '@/platform/listeners';

const interruption = createListeners('[Layers] Something stayed open over what came next:');

/**
 * For questions, menus, selections and everything else that lies above the screens or changes what a tap means. They
 * close at once and without an answer, because they concern the present screen and account.
 */
export const onInterruption = interruption.listen;

/** Call it before the application follows a link or notification, and before the account changes. */
export const interrupt = interruption.announce;
