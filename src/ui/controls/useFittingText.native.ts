/*
 * Leaves the shrinking to the phone's text view, so the font size isn't needed.
 */
import type { useFittingText as fitInPage } from './useFittingText';

export const useFittingText: typeof fitInPage = (_fontSize, minimumFontScale) => ({
  adjustsFontSizeToFit: true,
  minimumFontScale,
});
