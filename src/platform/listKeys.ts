/** `data-row` marks elements for the keyboard: "whole" is a row of a list, "part" a control within one. */
const ROW = '[data-row="whole"]';
const PART = '[data-row="part"]';

/** Properties of the control that opens a row. The Tab key stops only there. */
export const LIST_ROW: object = { dataSet: { row: 'whole' } };

/** Properties of the other controls in a row. The left and right arrows lead there. */
export const ROW_PART: object = { dataSet: { row: 'part' }, tabIndex: -1 };

/** Room for the buttons that float over the end of a list, so that they don't hide the row with the focus. */
const ROOM_BELOW = 96;

function focusRow(row: HTMLElement): void {
  row.style.scrollMarginBottom = `${ROOM_BELOW}px`;
  row.focus({ preventScroll: true });
  row.scrollIntoView({ block: 'nearest' });
}

/**
 * While a list scrolls, it reuses its views for other rows. So the rows are sorted by their place on the screen, not in
 * the page.
 */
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

/** The control that opens the row, then the others. */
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
  // If the row was scrolled out of sight, the focus goes to a row in sight.
  const next = isInSight(list, row)
    ? rows[rows.indexOf(row) + step!]
    : rows.filter((other) => isInSight(list, other)).at(step! > 0 ? 0 : -1);
  if (next) {
    focusRow(next);
    event.preventDefault();
  } else if (key === 'Tab') {
    // The browser moves the focus on from the last or first row of the page, and so leaves the list.
    const inPage = Array.from(list.querySelectorAll<HTMLElement>(ROW));
    inPage.at(event.shiftKey ? 0 : -1)?.focus({ preventScroll: true });
  } else {
    event.preventDefault();
  }
}

/** Scrolls only the list. `scrollIntoView` would also move the sheet around it. */
function showInMiddle(row: Element): void {
  let list = row.parentElement;
  while (list && !/auto|scroll/.test(getComputedStyle(list).overflowY)) list = list.parentElement;
  if (!list) return;
  const [inner, outer] = [row.getBoundingClientRect(), list.getBoundingClientRect()];
  list.scrollTop += inner.top + inner.height / 2 - outer.top - outer.height / 2;
}

/** The arrows move between the choices and scroll each one into view. The Tab key leaves the list. */
function onChoiceKeyDown(event: Parameters<typeof onKeyDown>[0]): void {
  if (event.key === 'Tab') return;
  onKeyDown(event);
  if (event.defaultPrevented && document.activeElement) showInMiddle(document.activeElement);
}

/** Properties of the view around a long list of choices. */
export const CHOICE_KEYS: object = { onKeyDown: onChoiceKeyDown };

/** Properties of each row in it. The Tab key stops only at the chosen one. */
export const getChoiceKeys = (isChosen: boolean): object => ({ ...LIST_ROW, tabIndex: isChosen ? 0 : -1 });

function onTabKeyDown(event: Parameters<typeof onKeyDown>[0]): void {
  const step = { ArrowRight: 1, ArrowLeft: -1 }[event.key];
  if (!step) return;
  const tabs = Array.from(event.currentTarget.querySelectorAll<HTMLElement>('[role="tab"]'));
  tabs[tabs.indexOf(event.target as HTMLElement) + step]?.focus();
  event.preventDefault();
}

/** Properties of the view around tabs. The arrows move between them. */
export const TAB_KEYS: object = { onKeyDown: onTabKeyDown };

/**
 * Properties of each tab. The Tab key stops only at the chosen one. Screen readers announce the number of tabs, also of
 * those not drawn yet.
 */
export const getTabKeys = (isChosen: boolean, index: number, count: number): object => ({
  tabIndex: isChosen ? 0 : -1,
  'aria-posinset': index + 1,
  'aria-setsize': count,
});

/**
 * For a view whose parts are ordered differently in the page and on the screen: a screen reader follows the order of
 * these ids. Takes the browser a moment.
 */
export function setReadingOrder(view: unknown, ids: readonly string[]): void {
  if (view instanceof HTMLElement) view.setAttribute('aria-owns', ids.join(' '));
}

/** The row that got the focus from outside its list, until a key is released. */
let entered: Element | null = null;

function onFocus({ currentTarget: list, target, relatedTarget: from }: FocusEvent): void {
  const isFromOutside = !(list as Element).contains(from as Element | null);
  entered = isFromOutside ? (target as Element) : null;
}

/** The browser enters a list at the first row of the page, which may be any on the screen. New mail is the last one. */
function onKeyUp({ key, currentTarget: list, target }: Parameters<typeof onKeyDown>[0]): void {
  const isEntry = key === 'Tab' && target === entered && target.matches(ROW);
  entered = null;
  if (!isEntry) return;
  const isFromBelow = target === Array.from(list.querySelectorAll(ROW)).at(-1);
  const inSight = getRowsInOrder(list).filter((row) => isInSight(list, row));
  const row = inSight.at(isFromBelow ? -1 : 0);
  if (row) focusRow(row);
}

/**
 * Properties of the view around a list. The Tab key stops once for each row. The arrows move between rows, and within
 * one.
 */
export const LIST_KEYS: object = { onKeyDown, onKeyUp, onFocus };
