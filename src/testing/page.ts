/** Functions that screen libraries call while they load, and that the simulated page lacks. */
window.matchMedia ??= () =>
  Object.assign(new EventTarget(), {
    matches: false,
    media: '',
    onchange: null,
    addListener: () => {},
    removeListener: () => {},
  });

// The simulated page has no layout, so texts have no size.
Range.prototype.getBoundingClientRect = () => new DOMRect();
