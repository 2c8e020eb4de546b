const PATIENCE_MS = 15_000;
const LOOK_AGAIN_MS = 30;
const REST_MS = 250;
const DOUBLE_TAP_MS = 400;

/** A user who reads the screen and touches it. Elements are found by their text or their label for screen readers. */
export function createPerson({ renderer, gestures, window, wait }) {
  const isInView = (view) => {
    const frame = renderer.getFrameOf(view);
    const isBeside = frame.seenLeft >= window.width || frame.seenLeft + frame.width <= 0;
    return frame.width > 0 && !isBeside && frame.seenTop < window.height;
  };
  const getWords = (view) =>
    view.props.accessibilityLabel ?? (view.type === 'RCTText' ? renderer.getText(view) : undefined);
  /** The middle of the visible part. */
  const getMiddle = (view) => {
    const { seenLeft, seenTop, width, height } = renderer.getFrameOf(view);
    const middle = (start, size, end) => (Math.max(0, start) + Math.min(end, start + size)) / 2;
    return { x: middle(seenLeft, width, window.width), y: middle(seenTop, height, window.height) };
  };
  const holds = (outer, view) => outer === view || outer.children.some((child) => holds(child, view));
  /** Whether a touch would reach the view, and not an invisible one above it. */
  const isInReach = (view) => {
    const { x, y } = getMiddle(view);
    const touched = renderer.findTouched(x, y);
    return touched.includes(view) || touched.slice(-1).some((innermost) => holds(innermost, view));
  };
  const isField = ({ type }) => type === 'AndroidTextInput';

  async function find(matches, wanted) {
    for (let waited = 0; waited < PATIENCE_MS; waited += LOOK_AGAIN_MS) {
      // The view that is drawn last lies on top.
      const found = renderer.listViews().findLast((view) => matches(view) && isInView(view));
      if (found) return found;
      await wait(LOOK_AGAIN_MS);
    }
    const seen = renderer.listViews().filter(isInView).map(getWords).filter(Boolean);
    throw new Error(`${wanted} was never shown, but: ${seen.join(' | ')}`);
  }
  const see = (words) => find((view) => getWords(view) === words, `"${words}"`);

  /** Waits for a change outside of the application's screen. */
  async function until(isTrue, wanted) {
    for (let waited = 0; waited < PATIENCE_MS; waited += LOOK_AGAIN_MS) {
      if (isTrue()) return;
      await wait(LOOK_AGAIN_MS);
    }
    throw new Error(`${wanted}: it never came to that.`);
  }

  const person = {
    see,
    until,
    /** Waits for a web page whose HTML has these words. */
    seePage: (words) => find(({ props }) => props.newSource?.html?.includes(words), `A page with "${words}"`),
    async tap(words) {
      const view = await find(
        (found) => getWords(found) === words && isInReach(found),
        `"${words}" in reach`,
      );
      renderer.tellHidden();
      const { x, y } = getMiddle(view);
      const place = { pageX: x, pageY: y, locationX: 1, locationY: 1 };
      const touch = { identifier: 0, target: view.tag, timestamp: 1, ...place };
      const send = (type, touches) =>
        renderer.dispatch(view, type, { ...touch, touches, changedTouches: [touch], targetTouches: touches });
      send('topTouchStart', [touch]);
      await wait(50);
      send('topTouchEnd', []);
    },
    /**
     * Taps a button that leads to the next page. New pages ignore the second tap of a double tap, so this waits first.
     */
    async goOn(button, next) {
      await wait(DOUBLE_TAP_MS);
      await person.tap(button);
      await see(next);
    },
    /** Drags a row to the left, beginning at the edge of the screen. */
    async swipeLeft(words, distance) {
      await see(words);
      // No user reacts within the frame in which a row appears.
      await wait(50);
      const { seenTop, height } = renderer.getFrameOf(await see(words));
      const from = { x: window.width - 12, y: seenTop + height / 2 };
      await gestures.drag(from, { ...from, x: from.x - distance }, wait);
    },
    /** Types into the field of that name, or else into the one that appeared last. */
    async type(text, name) {
      const field = await find((view) => isField(view) && (!name || getWords(view) === name), 'A field');
      renderer.nativeViews.focus(field);
      renderer.dispatch(field, 'topChange', { text, eventCount: 1 });
      await wait(50);
    },
    async pressEnter() {
      const field = await find(isField, 'A field');
      renderer.dispatch(field, 'topSubmitEditing', { text: field.props.text });
    },
    /** Replaces the text of the letter on screen. */
    async write(html) {
      renderer.nativeViews.write(await find(renderer.nativeViews.isEditor, 'The page of a letter'), html);
      await wait(50);
    },
    /** Drags an element up or down. */
    async drag(words, distance) {
      const { x, y } = getMiddle(await see(words));
      await gestures.drag({ x, y }, { x, y: y + distance }, wait);
    },
    /** Waits until the screen stops changing. Fails if it never does. */
    async seeRest() {
      for (let waited = 0; waited < PATIENCE_MS; waited += REST_MS) {
        const before = renderer.countCommits();
        await wait(REST_MS);
        if (renderer.countCommits() === before) return;
      }
      throw new Error('The screen never came to rest.');
    },
    async enterPin(pin) {
      for (const digit of pin) await person.tap(digit);
    },
    /** Signs in. Without a PIN the user postpones the lock. */
    async signIn(login, password, pin) {
      await see('Enter your email address');
      await person.type(login);
      await person.tap('Submit');
      await see('Your password');
      await wait(DOUBLE_TAP_MS);
      await person.type(password);
      await person.tap('Sign in');
      if (!pin) return person.tap('Remind me later');
      await see('Create a PIN code to access the app');
      await person.enterPin(pin);
      await see('Enter a PIN code one more time');
      await person.enterPin(pin);
    },
  };
  return person;
}
