import { writeContent } from './writeContent';

interface Step {
  before: string;
  after: string;
}

/**
 * The browser takes back what was typed, and knows nothing of a text that the application wrote: it would take the writer's
 * words and leave the other ones. While the letter is as it was written, that text goes, or comes again, as a whole.
 */
export function createWrittenStep(editor: HTMLElement) {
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
    /** The next text that the application writes is one of them. */
    offer: () => {
      isOffered = true;
    },
    /** Runs what writes a text. */
    record: (write: () => void) => {
      const before = editor.innerHTML;
      write();
      if (isOffered) step = { before, after: editor.innerHTML };
      isOffered = false;
    },
  };
}
