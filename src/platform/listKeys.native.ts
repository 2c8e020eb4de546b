/** Android itself leads a keyboard from control to control, wherever they lie. */
export const LIST_ROW: object = {};
export const ROW_PART: object = {};
export const LIST_KEYS: object = {};

/** Android reads views as they lie on the screen. */
export function setReadingOrder(_view: unknown, _ids: readonly string[]): void {}

export const CHOICE_KEYS: object = {};
export const getChoiceKeys = (_isChosen: boolean): object => ({});

export const TAB_KEYS: object = {};
export const getTabKeys = (_isChosen: boolean, _index: number, _count: number): object => ({});
