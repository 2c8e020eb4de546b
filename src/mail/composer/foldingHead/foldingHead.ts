/** What decides whether the letter's head (sender, recipients, subject) folds away to give its text more room. */
interface HeadState {
  isCollapsed: boolean;
  isEditorFocused: boolean;
  isKeyboardUp: boolean;
  /** The application itself took the focus from the text, so the keyboard closes without the user having closed it. */
  isLeavingEditor: boolean;
}

export type HeadEvent = 'editorFocused' | 'editorBlurred' | 'keyboardShown' | 'keyboardHidden' | 'headNeeded';

export const HEAD_AT_START: HeadState = {
  isCollapsed: false,
  isEditorFocused: false,
  isKeyboardUp: false,
  isLeavingEditor: false,
};

/** The head folds away while the user types into the text. Anything else that the user does brings it back. */
export function reduceHead(state: HeadState, event: HeadEvent): HeadState {
  switch (event) {
    case 'editorFocused':
      return { ...state, isEditorFocused: true, isLeavingEditor: false, isCollapsed: state.isKeyboardUp };
    case 'editorBlurred':
      return { ...state, isEditorFocused: false };
    case 'keyboardShown':
      return { ...state, isKeyboardUp: true, isCollapsed: state.isEditorFocused && !state.isLeavingEditor };
    case 'keyboardHidden':
      // The keyboard is closed, but the text still has the focus. It must lose it, or the head would fold again.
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

/** Whether this event makes the application take the focus from the text. */
export const leavesEditor = (before: HeadState, after: HeadState): boolean =>
  after.isLeavingEditor && !before.isLeavingEditor;
