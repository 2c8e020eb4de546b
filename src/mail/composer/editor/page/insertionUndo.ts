import { writeContent } from './writeContent';

interface Step {
  before: string;
  after: string;
}

/**
 * Undo and redo for a text that the application inserted. The browser's own undo knows only what the user typed: it
 * would remove the user's words and leave the inserted ones. These steps apply only while the letter is exactly as it
 * was right after the insertion.
 */
export function createInsertionUndo(editor: HTMLElement) {
  let isOffered = false;
  let step: Step | undefined;

  function exchange(event: Event, from: string | undefined, to: string | undefined) {
    if (from === undefined || to === undefined || editor.innerHTML !== from) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    writeContent(editor, to);
    editor.dispatchEvent(new InputEvent('input', { bubbles: true }));
  }
  const undo = (event: Event) => exchange(event, step?.after, step?.before);
  const redo = (event: Event) => exchange(event, step?.before, step?.after);

  editor.addEventListener('keydown', (event) => {
    const key = event.ctrlKey || event.metaKey ? event.key.toLowerCase() : '';
    if (key === 'y' || (key === 'z' && event.shiftKey)) redo(event);
    else if (key === 'z') undo(event);
  });
  editor.addEventListener('beforeinput', (event) => {
    if (event.inputType === 'historyUndo') undo(event);
    if (event.inputType === 'historyRedo') redo(event);
  });

  return {
    /** Lets the user undo the next text that is recorded. */
    offer: () => {
      isOffered = true;
    },
    /** Runs `write` and remembers the letter before and after it. */
    record: (write: () => void) => {
      const before = editor.innerHTML;
      write();
      if (isOffered) step = { before, after: editor.innerHTML };
      isOffered = false;
    },
  };
}
