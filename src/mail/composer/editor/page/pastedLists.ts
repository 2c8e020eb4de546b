/** A sign such as "·". In the fonts of these signs, letters like "o" and "§" are bullets too. */
const BULLET = /^[^\d\s]$/;

/**
 * Some word processors copy the items of a list as paragraphs that begin with a sign. Those with a bullet become a list
 * again. Others keep their number, which may be any, such as "4 b)".
 */
export function restoreLists(html: string): string {
  if (!html.includes('mso-list')) return html;
  const page = new DOMParser().parseFromString(html, 'text/html');
  /** The list with the last item, behind those around it. */
  let open: HTMLElement[] = [];
  for (const paragraph of Array.from(page.querySelectorAll('p'))) {
    const sign = paragraph.querySelector('[style*="mso-list:Ignore" i]');
    if (!sign || !BULLET.test(sign.textContent!.trim())) continue;
    const level = Number(/level(\d)/.exec(paragraph.getAttribute('style') ?? '')?.[1] ?? 1);
    if (paragraph.previousElementSibling !== open[0]) open = [];
    open.length = Math.min(open.length, level);
    while (open.length < level) {
      const list = page.createElement('ul');
      const around = open.at(-1);
      if (around) (around.lastElementChild ?? around).append(list);
      else {
        // The word processor's own style sheet takes the margins from lists: there, the items have them.
        list.style.margin = '1em 0';
        paragraph.before(list);
      }
      open.push(list);
    }
    const item = page.createElement('li');
    if (paragraph.dir) item.dir = paragraph.dir;
    sign.remove();
    item.append(...Array.from(paragraph.childNodes));
    open.at(-1)!.append(item);
    paragraph.remove();
  }
  return page.documentElement.outerHTML;
}
