/** Android reads views as they lie on the screen. */
export { FlashList as LongList } from '@shopify/flash-list';
