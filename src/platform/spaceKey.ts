const CHOICES = ['checkbox', 'radio', 'switch', 'tab'];

/**
 * A browser's space bar presses buttons and what the browser draws itself. This makes it press the page's own boxes,
 * switches and tabs as well.
 */
export function pressChoicesBySpaceKey(): void {
  document.addEventListener('keydown', (event) => {
    const { target, key, repeat, defaultPrevented } = event;
    if (key !== ' ' || defaultPrevented || !(target instanceof HTMLElement)) return;
    if (target instanceof HTMLInputElement || !CHOICES.includes(target.role ?? '')) return;
    event.preventDefault();
    if (!repeat) target.click();
  });
}
