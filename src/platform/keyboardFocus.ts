import { focusPart } from './pageFocus';

/**
 * Dragging a form closes the keyboard. In a browser every scroll counts as a drag, also the one that brings the
 * focused field into view: it would lose the focus at once.
 */
export const KEYBOARD_DISMISS_MODE: 'on-drag' | 'none' = 'none';

/** A browser's own field for addresses hides the blank that ends one, so it stays a field for text there. */
export const ADDRESS_KEYBOARD: { inputMode?: 'email' } = {};

/**
 * For a view whose buttons leave the focus, and with it the screen's keyboard, to the field that is being filled in.
 * A mouse would take both before it presses.
 */
export const KEEPS_FIELD_FOCUSED: object = {
  onMouseDown: (event: { preventDefault: () => void }) => event.preventDefault(),
};

/** For a view that scrolls: whatever stands that close below the caret comes into view with it. */
export const keepRoomBelowCaret = (room: number): object => ({ scrollPaddingBottom: room });

/** What the keyboard can reach, in the order of the page. */
const REACHABLE = 'a[href], button, input, select, textarea, iframe, [tabindex]';

interface Hold {
  node: HTMLElement;
  /** Who gets the focus back: the first that is still there. */
  heirs: readonly Element[];
  onEscape: () => void;
}

/** The newest one rules: a dialog over a sheet takes the keys from it. */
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
  // A part that is no control may have the focus, such as a heading.
  const hasNext = reachable.some((element) => (active?.compareDocumentPosition(element) ?? 0) & beyond);
  if (node.contains(active) && hasNext) return;

  event.preventDefault();
  const next = event.shiftKey ? reachable.at(-1) : reachable.at(0);
  (next ?? node).focus();
}

/** What lies around a menu, to close it, is no part of it. */
const findMenu = (node: HTMLElement): HTMLElement | null =>
  node.getAttribute('role') === 'menu' ? node : node.querySelector(':scope > [role="menu"]');

/** The arrows walk through a menu and begin again at its other end. */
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

/** An element and all that it lies in, the innermost first. */
function getSurroundings(element: Element | null): Element[] {
  return element ? [element, ...getSurroundings(element.parentElement)] : [];
}

/**
 * Who had the focus, and then whatever that lies in, so that the next key goes on from there. Where it lies in a dialog,
 * the one who opened that comes next.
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
 * Moves the focus into a dialog and keeps the Tab key inside it. Returns the end of that, which gives the focus
 * back to whoever had it.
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

/** For a screen: an open dialog takes the key for itself. Returns the end of it. */
export function onEscapeKey(act: () => void): () => void {
  const listener = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.isComposing || event.defaultPrevented || holds.length > 0) return;
    event.preventDefault();
    act();
  };
  // Text fields keep their keys from whatever lies around them.
  document.addEventListener('keydown', listener, true);
  return () => document.removeEventListener('keydown', listener, true);
}

/** What had the focus last on each screen, with what it lies in. */
const lastFocus = new WeakMap<HTMLElement, Element[]>();

/**
 * Follows the focus while a screen shows, and gives it back when the screen shows again: whoever reads a message by
 * keyboard goes on at its row. Returns the end of it.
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
 * For a part that comes and goes by itself, such as a toast: the focus that it has at its end returns to where it came
 * from. Returns that end.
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

/** Whether the focus is in that part of its screen, or will be again when whatever lies over the screen has gone. */
export function keepsFocus(id: string): boolean {
  const part = document.getElementById(id);
  const screen = getSurroundings(part).find((element) => lastFocus.has(element as HTMLElement));
  const last = lastFocus.get(screen as HTMLElement)?.[0];
  return last !== undefined && part!.contains(last);
}

/** Hands the focus to a control that is pressed next, for those who type. */
export function focusControl(control: unknown): void {
  if (control instanceof HTMLElement) control.focus({ preventScroll: true });
}

/** For a control that comes when its time has come: whoever has opened a dialog meanwhile stays in it. */
export function offerFocus(control: unknown): void {
  if (holds.length === 0) focusControl(control);
}

/** Where the reading goes on after a part of the page was replaced, unless a field there has taken the focus. */
export function beginReadingAt(part: unknown): void {
  if (part instanceof HTMLElement && isFocusFree()) focusPart(part);
}

/** For a part that comes in the place of one that is leaving, and may still have the focus. */
export function takeFocus(part: unknown): void {
  if (part instanceof HTMLElement) focusPart(part);
}

/** For a part in which the control that had the focus has gone. */
export const takeLostFocus = beginReadingAt;

/** For a page of its own, which takes the focus by itself: it gets what was lost with a part that lay over it. */
export function passLostFocus(take: () => void): void {
  if (isFocusFree() && holds.length === 0) take();
}

/** Whether the focus that a field of that part has lost goes on inside it. */
export function staysInside(part: unknown, { nativeEvent }: { nativeEvent: unknown }): boolean {
  const { relatedTarget } = nativeEvent as FocusEvent;
  return part instanceof HTMLElement && relatedTarget instanceof Node && part.contains(relatedTarget);
}

/** Puts a part of the page out of reach of touch, keyboard and screen readers. */
export function setOutOfReach(part: unknown, isOut: boolean): void {
  if (part instanceof HTMLElement) part.inert = isOut;
}

/** A browser puts its keyboard away by itself when the focus leaves the field. */
export function hideScreenKeyboard(): void {}
