const LOADED = /^url\("(data:image\/[^"]+;base64,[^"]+)"\)/;

/**
 * A picture that is a file of this letter is copied with its content: other letters and programs don't have the file.
 * The browser copies right after these events.
 */
export function copyPictures(editor: HTMLElement) {
  function fill() {
    const selection = document.getSelection()!;
    for (const picture of Array.from(editor.querySelectorAll('img[src^="attachment:"]'))) {
      const content = selection.containsNode(picture) && LOADED.exec(getComputedStyle(picture).content)?.[1];
      if (!content) continue;
      const name = picture.getAttribute('src')!;
      picture.setAttribute('src', content);
      setTimeout(() => picture.setAttribute('src', name));
    }
  }
  editor.addEventListener('copy', fill);
  editor.addEventListener('cut', fill);
}
