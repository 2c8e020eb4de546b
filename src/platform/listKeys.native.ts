/** Android itself leads a keyboard from control to control, wherever they lie. */
export const LIST_ROW: object = {};
export const ROW_PART: object = {};
export const LIST_KEYS: object = {};
