/** What decides whether the letter's head makes room for its text. */
export interface ChromeState {
  isCollapsed: boolean;
  isEditorFocused: boolean;
  isKeyboardUp: boolean;
  /** The application took the focus from the text itself: the keyboard that goes now is not put away by the user. */
  isLeavingEditor: boolean;
}

export type ChromeEvent =
  'editorFocused' | 'editorBlurred' | 'keyboardShown' | 'keyboardHidden' | 'headNeeded';

export const CHROME_AT_START: ChromeState = {
  isCollapsed: false,
  isEditorFocused: false,
  isKeyboardUp: false,
  isLeavingEditor: false,
};

/** The head folds while somebody types, and comes back with whatever else the user does. */
export function reduceChrome(state: ChromeState, event: ChromeEvent): ChromeState {
  switch (event) {
    case 'editorFocused':
      return { ...state, isEditorFocused: true, isLeavingEditor: false, isCollapsed: state.isKeyboardUp };
    case 'editorBlurred':
      return { ...state, isEditorFocused: false };
    case 'keyboardShown':
      return { ...state, isKeyboardUp: true, isCollapsed: state.isEditorFocused && !state.isLeavingEditor };
    case 'keyboardHidden':
      // The caret of a text without a keyboard would keep the head folded at the next press.
      return {
        ...state,
        isKeyboardUp: false,
        isCollapsed: false,
        isLeavingEditor: state.isEditorFocused && !state.isLeavingEditor,
      };
    case 'headNeeded':
      return { ...state, isCollapsed: false, isLeavingEditor: state.isEditorFocused };
  }
}

/** Whether the text gives up its focus after that event. */
export const leavesEditor = (before: ChromeState, after: ChromeState): boolean =>
  after.isLeavingEditor && !before.isLeavingEditor;
