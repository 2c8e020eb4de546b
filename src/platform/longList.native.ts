/** Android's screen reader goes by the place on the screen. */
export { FlashList as LongList } from '@shopify/flash-list';
