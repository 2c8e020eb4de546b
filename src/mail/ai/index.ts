export { SummarizerBottomSheet } from './summary/SummarizerBottomSheet';
export { LanguageSelectBottomSheet } from './translation/LanguageSelectBottomSheet';
export { type LanguageSide, TranslateBottomSheet } from './translation/TranslateBottomSheet';
export { PlayerBar } from './voice/PlayerBar';
