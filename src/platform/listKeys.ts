/** What an element is to the keyboard: a row of a list, or a control within one. */
const ROW = '[data-row="whole"]';
const PART = '[data-row="part"]';

/** Spread on the control that opens a row: the row's one stop for the Tab key. */
export const LIST_ROW: object = { dataSet: { row: 'whole' } };

/** Spread on whatever else can be pressed in a row: the arrows to the side lead there. */
export const ROW_PART: object = { dataSet: { row: 'part' }, tabIndex: -1 };

/** What floats over the end of a list must not hide the row that has the focus. */
const ROOM_BELOW = 96;

function focusRow(row: HTMLElement): void {
  row.style.scrollMarginBottom = `${ROOM_BELOW}px`;
  row.focus({ preventScroll: true });
  row.scrollIntoView({ block: 'nearest' });
}

/** A list gives its views to other rows as it scrolls, so that their order in the page says nothing. */
function getRowsInOrder(list: Element): HTMLElement[] {
  const places = new Map(
    Array.from(list.querySelectorAll<HTMLElement>(ROW), (row) => [row, row.getBoundingClientRect().top]),
  );
  return [...places.keys()].sort((a, b) => places.get(a)! - places.get(b)!);
}

function isInSight(list: Element, row: Element): boolean {
  const [inner, outer] = [row.getBoundingClientRect(), list.getBoundingClientRect()];
  return inner.bottom > outer.top && inner.top < outer.bottom;
}

/** The row's own control, then the others. */
function getControls(list: Element, target: Element): HTMLElement[] {
  let frame = target;
  while (frame !== list && !(frame.querySelector(ROW) && frame.querySelector(PART))) {
    frame = frame.parentElement ?? list;
  }
  return frame === list ? [] : Array.from(frame.querySelectorAll<HTMLElement>(`${ROW}, ${PART}`));
}

function onKeyDown(event: KeyboardEvent & { currentTarget: Element; target: Element }): void {
  const { key, currentTarget: list, target } = event;
  const step = { ArrowDown: 1, ArrowUp: -1, Tab: event.shiftKey ? -1 : 1 }[key];
  const sideStep = { ArrowRight: 1, ArrowLeft: -1 }[key];
  if ((!step && !sideStep) || event.altKey || event.ctrlKey || event.metaKey) return;
  const control = target.closest(`${ROW}, ${PART}`);
  if (!control) return;

  const controls = getControls(list, control);
  if (sideStep) {
    const next = controls[controls.indexOf(control as HTMLElement) + sideStep];
    next?.focus({ preventScroll: true });
    event.preventDefault();
    return;
  }
  const rows = getRowsInOrder(list);
  const row = (controls[0] ?? control) as HTMLElement;
  // Whoever has scrolled away from the row goes on with what is there now.
  const next = isInSight(list, row)
    ? rows[rows.indexOf(row) + step!]
    : rows.filter((other) => isInSight(list, other)).at(step! > 0 ? 0 : -1);
  if (next) {
    focusRow(next);
    event.preventDefault();
  } else if (key === 'Tab') {
    // The browser goes on from the element at that end of the page, and so out of the list.
    const inPage = Array.from(list.querySelectorAll<HTMLElement>(ROW));
    inPage.at(event.shiftKey ? 0 : -1)?.focus({ preventScroll: true });
  } else {
    event.preventDefault();
  }
}

/** Scrolls the list alone: `scrollIntoView` would move the sheet around it as well. */
function showInMiddle(row: Element): void {
  let list = row.parentElement;
  while (list && !/auto|scroll/.test(getComputedStyle(list).overflowY)) list = list.parentElement;
  if (!list) return;
  const [inner, outer] = [row.getBoundingClientRect(), list.getBoundingClientRect()];
  list.scrollTop += inner.top + inner.height / 2 - outer.top - outer.height / 2;
}

/** Arrows lead from choice to choice, each in full sight; the Tab key leaves them. */
function onChoiceKeyDown(event: Parameters<typeof onKeyDown>[0]): void {
  if (event.key === 'Tab') return;
  onKeyDown(event);
  if (event.defaultPrevented && document.activeElement) showInMiddle(document.activeElement);
}

/** Spread on the view around a long list of which one row is chosen. */
export const CHOICE_KEYS: object = { onKeyDown: onChoiceKeyDown };

/** Spread on each of its rows: the chosen one is the list's only stop for the Tab key. */
export const getChoiceKeys = (isChosen: boolean): object => ({ ...LIST_ROW, tabIndex: isChosen ? 0 : -1 });

function onTabKeyDown(event: Parameters<typeof onKeyDown>[0]): void {
  const step = { ArrowRight: 1, ArrowLeft: -1 }[event.key];
  if (!step) return;
  const tabs = Array.from(event.currentTarget.querySelectorAll<HTMLElement>('[role="tab"]'));
  tabs[tabs.indexOf(event.target as HTMLElement) + step]?.focus();
  event.preventDefault();
}

/** Spread on the view around tabs: the arrows lead from one to the next. */
export const TAB_KEYS: object = { onKeyDown: onTabKeyDown };

/** Spread on each of them: the chosen one is their only stop for the Tab key. Screen readers count those to come as well. */
export const getTabKeys = (isChosen: boolean, index: number, count: number): object => ({
  tabIndex: isChosen ? 0 : -1,
  'aria-posinset': index + 1,
  'aria-setsize': count,
});

/**
 * For a view whose parts have other places in the page than on the screen: a screen reader goes through them in the order of
 * these ids. Costs a moment of the browser's.
 */
export function setReadingOrder(view: unknown, ids: readonly string[]): void {
  if (view instanceof HTMLElement) view.setAttribute('aria-owns', ids.join(' '));
}

/** Spread on the view around a list: each row is one stop, and the arrows walk from row to row and within one. */
export const LIST_KEYS: object = { onKeyDown };
