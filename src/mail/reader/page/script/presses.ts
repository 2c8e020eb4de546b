const COPIED_MS = 2000;

interface PressEvents {
  /** A link leads to a place in the letter, so far below the top: whoever shows the page scrolls there. */
  onPlace: (top: number) => void;
  /** Templates of the service have buttons that copy a text. The page only names it; the application copies. */
  onCopy: (target: string) => void;
}

/** Takes the presses that concern the page itself, before its other links get theirs. */
export function takePresses({ onPlace, onCopy }: PressEvents): void {
  window.addEventListener('click', (event) => pressCopyButton(event, onCopy), true);
  window.addEventListener('click', (event) => followPlaceLink(event, onPlace), true);
}

function take(event: MouseEvent): void {
  event.preventDefault();
  event.stopPropagation();
}

function followPlaceLink(event: MouseEvent, onPlace: PressEvents['onPlace']): void {
  const href = (event.target as Element).closest?.('a, area')?.getAttribute('href')?.trim();
  if (!href?.startsWith('#')) return;
  take(event);
  const name = decodePlace(href.slice(1));
  const place = name ? findPlace(name) : document.documentElement;
  if (place) onPlace(place.getBoundingClientRect().top);
}

function decodePlace(name: string): string {
  try {
    return decodeURIComponent(name);
  } catch {
    return name;
  }
}

const findPlace = (name: string) =>
  document.getElementById(name) ??
  document.querySelector(`a[name="${CSS.escape(name)}"]`) ??
  (name.toLowerCase() === 'top' ? document.documentElement : null);

function pressCopyButton(event: MouseEvent, onCopy: PressEvents['onCopy']): void {
  const button = (event.target as Element).closest?.<HTMLElement>('.vm-copy-btn');
  if (!button) return;
  take(event);
  const target = button.getAttribute('data-copy-target');
  if (!target || button.hasAttribute('disabled')) return;
  onCopy(target);
  sayCopied(button);
}

function sayCopied(button: HTMLElement): void {
  const label = button.querySelector('.vm-copy-label');
  if (!label) return;
  const text = label.textContent;
  label.textContent = 'Copied';
  button.setAttribute('disabled', 'true');
  button.style.opacity = '0.6';
  setTimeout(() => {
    label.textContent = text;
    button.removeAttribute('disabled');
    button.style.opacity = '';
  }, COPIED_MS);
}
