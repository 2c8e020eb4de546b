import { focusPart } from './pageFocus';

/**
 * Dragging a form closes the keyboard. A browser counts every scroll as a drag, also the one that brings the focused
 * field into view: the field would lose the focus at once.
 */
export const KEYBOARD_DISMISS_MODE: 'on-drag' | 'none' = 'none';

/**
 * The browser's field for addresses drops a blank at the end, which here completes an address. So the field stays a
 * plain text field.
 */
export const ADDRESS_KEYBOARD: { inputMode?: 'email' } = {};

/**
 * For a view whose buttons leave the focus, and the screen's keyboard, with the field that is being filled in.
 * Otherwise the browser moves the focus when the mouse goes down.
 */
export const KEEPS_FIELD_FOCUSED: object = {
  onMouseDown: (event: { preventDefault: () => void }) => event.preventDefault(),
};

/** For a view that scrolls: the browser keeps this much room below the caret in view. */
export const keepRoomBelowCaret = (room: number): object => ({ scrollPaddingBottom: room });

/** What the Tab key can reach. */
const REACHABLE = 'a[href], button, input, select, textarea, iframe, [tabindex]';

interface Hold {
  node: HTMLElement;
  /** Elements that may get the focus back. The first that still exists gets it. */
  heirs: readonly Element[];
  onEscape: () => void;
}

/** The open dialogs. Only the last one gets the keys. */
const holds: Hold[] = [];

function getReachable(node: HTMLElement): HTMLElement[] {
  return Array.from(node.querySelectorAll<HTMLElement>(REACHABLE)).filter(
    (element) =>
      element.tabIndex >= 0 &&
      !element.hasAttribute('disabled') &&
      !element.closest('[inert], [aria-hidden="true"]') &&
      element.checkVisibility({ visibilityProperty: true }),
  );
}

function keepInside(event: KeyboardEvent, node: HTMLElement): void {
  const reachable = getReachable(node);
  const active = document.activeElement;
  const beyond = event.shiftKey ? Node.DOCUMENT_POSITION_PRECEDING : Node.DOCUMENT_POSITION_FOLLOWING;
  // The focus may be on a part that is no control, such as a heading.
  const hasNext = reachable.some((element) => (active?.compareDocumentPosition(element) ?? 0) & beyond);
  if (node.contains(active) && hasNext) return;

  event.preventDefault();
  const next = event.shiftKey ? reachable.at(-1) : reachable.at(0);
  (next ?? node).focus();
}

/** The menu in a dialog. The area around it, which closes it, belongs to the dialog but not to the menu. */
const findMenu = (node: HTMLElement): HTMLElement | null =>
  node.getAttribute('role') === 'menu' ? node : node.querySelector(':scope > [role="menu"]');

/** The arrows walk through a menu. After the last row comes the first. */
function stepThroughMenu(event: KeyboardEvent, menu: HTMLElement): void {
  const rows = getReachable(menu);
  const place = rows.indexOf(document.activeElement as HTMLElement);
  const isDown = event.key === 'ArrowDown';
  (isDown ? rows[(place + 1) % rows.length] : rows.at(Math.max(place, 0) - 1))?.focus();
  event.preventDefault();
}

function onKeyDown(event: KeyboardEvent): void {
  const hold = holds.at(-1);
  if (!hold || event.isComposing) return;
  const isArrow = event.key === 'ArrowDown' || event.key === 'ArrowUp';
  if (isArrow && findMenu(hold.node)) stepThroughMenu(event, hold.node);
  if (event.key === 'Tab') keepInside(event, hold.node);
  if (event.key === 'Escape') {
    event.preventDefault();
    event.stopPropagation();
    hold.onEscape();
  }
}

const isFocusFree = () => document.activeElement === null || document.activeElement === document.body;

/** An element and its ancestors, the innermost first. */
function getSurroundings(element: Element | null): Element[] {
  return element ? [element, ...getSurroundings(element.parentElement)] : [];
}

/**
 * The element that has the focus, then its ancestors, so that the next Tab goes on from there. Inside a dialog, the
 * ancestors end at the dialog, and the elements that get the focus after it follow.
 */
function getHeirs(active: Element | null): Element[] {
  const surroundings = getSurroundings(active);
  const around = holds.findLast(({ node }) => node.contains(active));
  return around
    ? [...surroundings.slice(0, surroundings.indexOf(around.node)), ...around.heirs]
    : surroundings;
}

function giveFocusBack(heirs: readonly Element[]): void {
  const heir = heirs.find((element) => element.isConnected);
  if (!(heir instanceof HTMLElement) || heir === document.body) return;
  if (heir.tabIndex >= 0) heir.focus({ preventScroll: true });
  else focusPart(heir);
}

/**
 * Moves the focus into a dialog and keeps the Tab key inside it. Returns the end of that, which gives the focus back to
 * the element that had it.
 */
export function holdKeyboardFocus(dialog: unknown, onEscape: () => void): () => void {
  if (!(dialog instanceof HTMLElement)) return () => {};
  const before = document.activeElement;
  const hold = { node: dialog, heirs: getHeirs(before), onEscape };
  if (holds.length === 0) document.addEventListener('keydown', onKeyDown, true);
  holds.push(hold);
  if (!dialog.contains(before)) focusPart(findMenu(dialog) ?? dialog);

  return () => {
    holds.splice(holds.indexOf(hold), 1);
    if (holds.length === 0) document.removeEventListener('keydown', onKeyDown, true);
    if (isFocusFree() || dialog.contains(document.activeElement)) giveFocusBack(hold.heirs);
  };
}

/** For a screen. While a dialog is open, the key belongs to the dialog. Returns the removal of the listener. */
export function onEscapeKey(act: () => void): () => void {
  const listener = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.isComposing || event.defaultPrevented || holds.length > 0) return;
    event.preventDefault();
    act();
  };
  // Text fields stop key events from rising, so this listens while the event descends.
  document.addEventListener('keydown', listener, true);
  return () => document.removeEventListener('keydown', listener, true);
}

/** By screen: the element that had the focus last, and its ancestors. */
const lastFocus = new WeakMap<HTMLElement, Element[]>();

/**
 * Remembers the focus while a screen shows, and restores it when the screen shows again: after reading a message, a
 * keyboard user is back at its row. Returns the end of remembering.
 */
export function keepScreenFocus(screen: unknown): () => void {
  if (!(screen instanceof HTMLElement)) return () => {};
  const last = lastFocus.get(screen);
  if (last && isFocusFree()) giveFocusBack(last);
  const follow = ({ target }: FocusEvent) => lastFocus.set(screen, getSurroundings(target as Element));
  screen.addEventListener('focusin', follow);
  return () => screen.removeEventListener('focusin', follow);
}

/**
 * For a part that disappears without the user, such as a toast. If it has the focus then, the focus returns to where it
 * was before. The returned function does that.
 */
export function lendFocus(part: unknown): () => void {
  if (!(part instanceof HTMLElement)) return () => {};
  let lenders: readonly Element[] = [];
  const enter = ({ relatedTarget: from }: FocusEvent) => {
    if (!part.contains(from as Element | null)) lenders = getHeirs(from as Element | null);
  };
  const leave = ({ relatedTarget: to }: FocusEvent) => {
    if (to && !part.contains(to as Element)) lenders = [];
  };
  part.addEventListener('focusin', enter);
  part.addEventListener('focusout', leave);
  return () => {
    part.removeEventListener('focusin', enter);
    part.removeEventListener('focusout', leave);
    if (isFocusFree() || part.contains(document.activeElement)) giveFocusBack(lenders);
  };
}

/** Whether this part of its screen has the focus, or gets it back when the dialog or screen above closes. */
export function keepsFocus(id: string): boolean {
  const part = document.getElementById(id);
  const screen = getSurroundings(part).find((element) => lastFocus.has(element as HTMLElement));
  const last = lastFocus.get(screen as HTMLElement)?.[0];
  return last !== undefined && part!.contains(last);
}

/** Moves the focus to the control that the user needs next. */
export function focusControl(control: unknown): void {
  if (control instanceof HTMLElement) control.focus({ preventScroll: true });
}

/** For a control that appears after a delay. If the user has opened a dialog meanwhile, the focus stays there. */
export function offerFocus(control: unknown): void {
  if (holds.length === 0) focusControl(control);
}

/**
 * For a new part of the page after the one with the focus was removed. If another element has the focus, it keeps it.
 */
export function beginReadingAt(part: unknown): void {
  if (part instanceof HTMLElement && isFocusFree()) focusPart(part);
}

/** For a part that replaces another one, which is still closing and may have the focus. */
export function takeFocus(part: unknown): void {
  if (part instanceof HTMLElement) focusPart(part);
}

/** For a part whose control with the focus was removed. */
export const takeLostFocus = beginReadingAt;

/**
 * For a page in a frame, which takes the focus through `take`. It does so only when no element has the focus and no
 * dialog is open.
 */
export function passLostFocus(take: () => void): void {
  if (isFocusFree() && holds.length === 0) take();
}

/** For the event in which a field of the part loses the focus: whether the focus stays inside the part. */
export function staysInside(part: unknown, { nativeEvent }: { nativeEvent: unknown }): boolean {
  const { relatedTarget } = nativeEvent as FocusEvent;
  return part instanceof HTMLElement && relatedTarget instanceof Node && part.contains(relatedTarget);
}

/** Makes a part of the page unreachable for touch, keyboard and screen readers. */
export function setOutOfReach(part: unknown, isOut: boolean): void {
  if (part instanceof HTMLElement) part.inert = isOut;
}

/** A browser closes its keyboard when the field loses the focus. */
export function hideScreenKeyboard(): void {}
