/** The native views that send events by themselves: fields, web pages and PDF documents. */
export function createNativeViews({ dispatch, isThere, later, webPages }) {
  let focused;
  /** The content of each page or document, by its view. */
  const loaded = new Map();
  let changes = 0;

  function focus(field) {
    if (field?.tag === focused?.tag) return;
    if (focused) dispatch(focused, 'topBlur');
    focused = field;
    if (field) dispatch(field, 'topFocus');
  }

  const post = (page, message) => webPages.post(page, `text:${JSON.stringify(message)}`);

  function load(view, content, begin) {
    if (!content || loaded.get(view.tag) === content) return;
    loaded.set(view.tag, content);
    later(begin);
  }

  function beginPage(page, html) {
    dispatch(page, 'topLoadingFinish', { url: 'about:blank', loading: false });
    const source = /"source":"([^"]*)"/.exec(html)?.[1];
    if (source) post(page, { height: 400, ready: true, painted: true, scale: 1, source });
    if (html.includes('id="editor"')) post(page, { type: 'ready' });
    if (isThere(page)) webPages.tryToLeave(page);
  }

  function beginDocument(view) {
    dispatch(view, 'topChange', { message: 'loadComplete|2|600|800|[]' });
    dispatch(view, 'topChange', { message: 'pageChanged|1|2' });
  }

  const isEditor = (page) => loaded.get(page.tag)?.includes('id="editor"');
  function hearOrder(page, text) {
    const { type, html } = JSON.parse(text);
    if (type === 'write') post(page, { type: 'written', isTaken: true, html });
    if (type === 'tell') post(page, { type: 'told' });
  }

  return {
    focus,
    isEditor,
    /** Called for every view that is drawn. */
    show(view) {
      const { newSource, path } = view.props;
      if (view.type === 'RNCWebView') load(view, newSource?.html, () => beginPage(view, newSource.html));
      if (view.type === 'RNPDFPdfView') load(view, path, () => beginDocument(view));
    },
    /** Carries out a command that the application sends to a view. */
    obey(view, name, [value] = []) {
      if (name === 'focus') focus(view);
      if (name === 'blur' && view.tag === focused?.tag) focus(undefined);
      if (name === 'postMessage' && isEditor(view)) hearOrder(view, value);
    },
    /** Replaces the text of a letter, as the user would by typing. */
    write(page, html) {
      changes += 1;
      post(page, { type: 'focus', focused: true });
      post(page, { type: 'content', html, change: changes });
    },
  };
}
