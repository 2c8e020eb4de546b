export { SummarizerBottomSheet } from './summary/SummarizerBottomSheet';
export { LanguageSelectBottomSheet } from './translation/LanguageSelectBottomSheet';
export { type LanguageSide, TranslateBottomSheet } from './translation/TranslateBottomSheet';
export { PlayerBar } from './voice/PlayerBar';
export { SecurityHelperBottomSheet } from './writing/SecurityHelperBottomSheet';
export { WritingAssistantBar } from './writing/WritingAssistantBar';
export { WritingAssistantPreview } from './writing/WritingAssistantPreview';
export { WritingAssistantRefineBottomSheet } from './writing/WritingAssistantRefineBottomSheet';
