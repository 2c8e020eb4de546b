/** Views with a life of their own: fields have the focus, pages and documents load and speak. */
export function createNativeViews({ dispatch, isThere, later, webPages }) {
  let focused;
  /** What each page or document shows, by its view. */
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
    /** Whatever was drawn. */
    show(view) {
      const { newSource, path } = view.props;
      if (view.type === 'RNCWebView') load(view, newSource?.html, () => beginPage(view, newSource.html));
      if (view.type === 'RNPDFPdfView') load(view, path, () => beginDocument(view));
    },
    /** The application tells a view to do something. */
    obey(view, name, [value] = []) {
      if (name === 'focus') focus(view);
      if (name === 'blur' && view.tag === focused?.tag) focus(undefined);
      if (name === 'postMessage' && isEditor(view)) hearOrder(view, value);
    },
    /** The user replaces the text of a letter. */
    write(page, html) {
      changes += 1;
      post(page, { type: 'focus', focused: true });
      post(page, { type: 'content', html, change: changes });
    },
  };
}
