const CHOICES = ['checkbox', 'radio', 'switch', 'tab'];

/**
 * In a browser the space bar presses only buttons and native controls. This makes it press the application's own
 * checkboxes, switches and tabs as well.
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
