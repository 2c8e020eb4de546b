/**
 * The first script of every page that `WebPage` shows. It gives the other scripts `postToApp(text)`. When the reader
 * presses a link, it reports that to the application, which decides what to open: the page itself never navigates.
 * Another script can set `postToApp.readTexts` to tell which texts the reader may have taken for the link. The script
 * takes its channel before any foreign element exists: elements with an id become variables of the window.
 */
export const PAGE_POST_SCRIPT = `
var postToApp = (function () {
  var app = window.ReactNativeWebView;
  function send(text) {
    if (app) app.postMessage(text);
    else window.parent.postMessage(text, '*');
  }
  function follow(event) {
    var link = event.target.closest && event.target.closest('a, area');
    if (!link) return;
    event.preventDefault();
    var href = link.getAttribute('href') || link.getAttributeNS('http://www.w3.org/1999/xlink', 'href');
    if (!href || !href.trim()) return;
    var texts = readTexts(link, event).map(function (text) { return text.slice(0, 300).replace(/\\s+/g, ' '); });
    send(['link:' + toAddress(href)].concat(texts).join('\\n'));
  }
  function readTexts(link, event) {
    try {
      if (post.readTexts) return post.readTexts(link, event);
    } catch (error) {
      console.warn('The text of a link could not be read', error);
    }
    return [link.innerText || link.textContent];
  }
  function toAddress(href) {
    try {
      return new URL(href).href;
    } catch (error) {
      // An address without a scheme goes to the application as it is.
      return href.trim().replace(/[\\t\\n\\r]/g, '');
    }
  }
  function post(text) {
    send('text:' + text);
  }
  document.addEventListener('click', follow, true);
  document.addEventListener('auxclick', follow, true);
  document.addEventListener('submit', function (event) { event.preventDefault(); }, true);
  // The phone dispatches messages on the document, the browser on the window.
  if (app) document.addEventListener('message', function (event) {
    window.dispatchEvent(new MessageEvent('message', { data: event.data }));
  });
  return post;
})();
`;

interface PageListeners {
  onMessage?: (text: string) => void;
  onLink?: (url: string, texts: readonly string[]) => void;
}

/** Passes a text that the script above has sent to its listener. */
export function hearPage(sent: string, { onMessage, onLink }: PageListeners): void {
  if (sent.startsWith('text:')) onMessage?.(sent.slice(5));
  else if (sent.startsWith('link:')) {
    const [url = '', ...texts] = sent.slice(5).split('\n');
    onLink?.(url, texts);
  }
}
