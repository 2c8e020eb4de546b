/** Style changes of elements that can be taken back. */
export interface StyleChanges {
  make: (element: HTMLElement, styles: Readonly<Record<string, string>>) => void;
  undo: () => void;
  readonly isEmpty: boolean;
}

export function createStyleChanges(): StyleChanges {
  let undos: (() => void)[] = [];
  return {
    make({ style }, styles) {
      for (const [property, value] of Object.entries(styles)) {
        // A property without an inline value reads as an empty string, and setting that later
        // removes it again.
        const [before, priority] = [style.getPropertyValue(property), style.getPropertyPriority(property)];
        undos.push(() => style.setProperty(property, before, priority));
        style.setProperty(property, value, 'important');
      }
    },
    undo() {
      // Newest first, so that a property changed twice ends at its first value: after 10px, 20px
      // and 30px, the undos set 20px, then 10px.
      for (const undo of undos.reverse()) undo();
      undos = [];
    },
    get isEmpty() {
      return undos.length === 0;
    },
  };
}
