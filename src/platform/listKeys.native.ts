/** Android itself moves the focus of a keyboard between controls, by their place on the screen. */
export const LIST_ROW: object = {};
export const ROW_PART: object = {};
export const LIST_KEYS: object = {};

/** Android's screen reader goes by the place on the screen. */
export function setReadingOrder(_view: unknown, _ids: readonly string[]): void {}

export const CHOICE_KEYS: object = {};
export const getChoiceKeys = (_isChosen: boolean): object => ({});

export const TAB_KEYS: object = {};
export const getTabKeys = (_isChosen: boolean, _index: number, _count: number): object => ({});
