const PLACES = ['flex-direction', 'flex-wrap', 'justify-content', 'align-items', 'justify-items', 'gap'];

/**
 * Some senders place the parts of a message by the styles of its body. In this page, the body has only one part: the
 * wrapper around the message. So the wrapper takes over these styles.
 */
export function passBodyLayout(target: HTMLElement): void {
  const { body } = document;
  const style = getComputedStyle(body);
  if (target === body || !/flex|grid/.test(style.display)) return;
  target.style.display = style.display;
  for (const place of PLACES) target.style.setProperty(place, style.getPropertyValue(place));
  body.style.setProperty('display', 'block', 'important');
}
