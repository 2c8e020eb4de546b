/** What screen libraries ask of the page while they load, and the simulated page lacks. */
window.matchMedia ??= () =>
  Object.assign(new EventTarget(), {
    matches: false,
    media: '',
    onchange: null,
    addListener: () => {},
    removeListener: () => {},
  });

// Nothing is laid out here: texts have no size either.
Range.prototype.getBoundingClientRect = () => new DOMRect();
