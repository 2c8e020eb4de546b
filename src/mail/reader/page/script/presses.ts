const COPIED_MS = 2000;

interface PressEvents {
  /**
   * The user has pressed a link to a place in the message, `top` pixels below its beginning. The application scrolls
   * there.
   */
  onPlace: (top: number) => void;
  /**
   * The user has pressed a copy button of a system message. The page sends only the name of the text, and the
   * application copies it.
   */
  onCopy: (target: string) => void;
}

/** Handles presses that stay within the page, before the handler for other links sees them. */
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
