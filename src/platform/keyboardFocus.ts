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
 * For a view whose buttons leave the focus to the field that the user is filling in, and so keep the screen's keyboard
 * up. By default the browser moves the focus as soon as the mouse button goes down.
 */
export const KEEPS_FIELD_FOCUSED: object = {
  onMouseDown: (event: { preventDefault: () => void }) => event.preventDefault(),
};

/** For a view that scrolls: the browser shows this much of the text below the caret, too. */
export const keepRoomBelowCaret = (room: number): object => ({ scrollPaddingBottom: room });

/** What the Tab key can reach. */
const REACHABLE = 'a[href], button, input, select, textarea, iframe, [tabindex]';

interface Hold {
  node: HTMLElement;
  /** The first of these that is still in the page gets the focus back. */
  heirs: readonly Element[];
  onEscape: () => void;
}

/** One for each open dialog. Only the newest gets the keys: a dialog over a sheet takes them from the sheet. */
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

/** The menu itself, without the surface around it that closes it. */
const findMenu = (node: HTMLElement): HTMLElement | null =>
  node.getAttribute('role') === 'menu' ? node : node.querySelector(':scope > [role="menu"]');

/** The arrow keys move through a menu. After its last row comes the first one again. */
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
 * Where the focus returns to: the element that has it now, or else the nearest element around it that is still in the
 * page. For an element inside a dialog, the control that opened the dialog comes after them.
 */
function getHeirs(active: Element | null): Element[] {
  const surroundings = getSurroundings(active);
  const around = holds.findLast(({ node }) => node.contains(active));
  return around
    ? [...surroundings.slice(0, surroundings.indexOf(around.node)), ...around.heirs]
    : surroundings;
}

function focusElement(element: HTMLElement): void {
  if (element.tabIndex >= 0) element.focus({ preventScroll: true });
  else focusPart(element);
}

const isDisabled = (element: Element) => element.matches(':disabled');

/** Until then nothing has the focus, unless the user moves it. */
function focusOnceEnabled(button: HTMLElement): void {
  (document.activeElement as HTMLElement | null)?.blur();
  const observer = new MutationObserver(() => {
    if (isDisabled(button)) return;
    observer.disconnect();
    if (isFocusFree()) focusElement(button);
  });
  observer.observe(button, { attributeFilter: ['disabled'] });
}

function giveFocusBack(heirs: readonly Element[]): void {
  const heir = heirs.find((element) => element.isConnected);
  if (!(heir instanceof HTMLElement) || heir === document.body) return;
  if (isDisabled(heir)) focusOnceEnabled(heir);
  else focusElement(heir);
}

let latest: Element | null = null;
const followFocus = ({ target }: FocusEvent) => {
  latest = target as Element;
};

/** A button that is disabled while it works loses the focus, but a dialog that asks about its work returns it there. */
const findFocused = () => (isFocusFree() && latest && isDisabled(latest) ? latest : document.activeElement);

/**
 * Moves the focus into a dialog and keeps the Tab key inside it. The returned function ends that and gives the focus
 * back to the control that had it before.
 */
export function holdKeyboardFocus(dialog: unknown, onEscape: () => void): () => void {
  if (!(dialog instanceof HTMLElement)) return () => {};
  const before = document.activeElement;
  const hold = { node: dialog, heirs: getHeirs(findFocused()), onEscape };
  if (holds.length === 0) document.addEventListener('keydown', onKeyDown, true);
  holds.push(hold);
  if (!dialog.contains(before)) focusPart(findMenu(dialog) ?? dialog);

  return () => {
    holds.splice(holds.indexOf(hold), 1);
    if (holds.length === 0) document.removeEventListener('keydown', onKeyDown, true);
    if (isFocusFree() || dialog.contains(document.activeElement)) giveFocusBack(hold.heirs);
  };
}

/** Runs `act` when the Escape key is pressed while no dialog is open. The returned function stops listening. */
export function onEscapeKey(act: () => void): () => void {
  const listener = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.isComposing || event.defaultPrevented || holds.length > 0) return;
    event.preventDefault();
    act();
  };
  // In the capture phase, because text fields stop their key events from bubbling.
  document.addEventListener('keydown', listener, true);
  return () => document.removeEventListener('keydown', listener, true);
}

/** For each screen the element that had the focus last, followed by the elements around it. */
const lastFocus = new WeakMap<HTMLElement, Element[]>();

/**
 * Remembers which element has the focus while a screen shows, and focuses it when the screen shows again: a user who
 * returns from a message by keyboard goes on at its row. The returned function stops remembering.
 */
export function keepScreenFocus(screen: unknown): () => void {
  if (!(screen instanceof HTMLElement)) return () => {};
  const last = lastFocus.get(screen);
  if (last && isFocusFree()) giveFocusBack(last);
  const follow = ({ target }: FocusEvent) => lastFocus.set(screen, getSurroundings(target as Element));
  screen.addEventListener('focusin', follow);
  // Once for all screens: the same listener is never added twice.
  document.addEventListener('focusin', followFocus);
  return () => screen.removeEventListener('focusin', follow);
}

/**
 * For a part that the application removes by itself, such as a toast. Call the returned function when it disappears: if
 * the part has the focus then, the element that had it before gets it back.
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

/**
 * Whether the part has its screen's focus. While a dialog or another screen lies above, the last focus of the screen
 * counts.
 */
export function keepsFocus(id: string): boolean {
  const part = document.getElementById(id);
  const screen = getSurroundings(part).find((element) => lastFocus.has(element as HTMLElement));
  const last = lastFocus.get(screen as HTMLElement)?.[0];
  return last !== undefined && part!.contains(last);
}

/** Whether the element that had the focus has left the page while no dialog is open. */
export const isFocusLost = (): boolean => isFocusFree() && holds.length === 0;

/**
 * Moves the focus to a control, or to another part of the page such as a heading.
 * - `whenFree`: only if no other element has it
 * - `outsideDialogs`: only if no dialog is open, for a control that appears without a press of the user
 */
export function moveFocus(target: unknown, condition?: 'whenFree' | 'outsideDialogs'): void {
  if (condition === 'whenFree' && !isFocusFree()) return;
  if (condition === 'outsideDialogs' && holds.length > 0) return;
  if (target instanceof HTMLElement) focusElement(target);
}

/** For a part that has replaced what the user was reading: the focus moves there, unless a field has taken it. */
export const beginReadingAt = (part: unknown): void => moveFocus(part, 'whenFree');

/** Whether the focus moves from one field of the part to another. Takes the `blur` event of the first. */
export function staysInside(part: unknown, { nativeEvent }: { nativeEvent: unknown }): boolean {
  const { relatedTarget } = nativeEvent as FocusEvent;
  return part instanceof HTMLElement && relatedTarget instanceof Node && part.contains(relatedTarget);
}

/** Makes a part of the page unreachable for touch, keyboard and screen readers. */
export function setOutOfReach(part: unknown, isOut: boolean): void {
  if (part instanceof HTMLElement) part.inert = isOut;
}

/** The browser hides the screen's keyboard when the focus leaves the field. */
export function hideScreenKeyboard(): void {}
