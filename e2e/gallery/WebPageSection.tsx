/*
 * Shows web pages that try to leave their frames, next to a foreign frame that posts messages to
 * the same window, and lists what the page component reports. The restless page wraps its attempts
 * so that an error in one does not stop the next, and says 'ready' after the last. The button
 * posts a text to that page, whose listener sends back what it heard.
 */
import { useRef, useState } from 'react';
import { Pressable } from 'react-native';
import { PAGE_POST_SCRIPT } from '@/platform/pageScript';
import { WebPage, type WebPageHandle } from '@/platform/webPage';
import { Typography } from '@/ui/typography';

/** A page that tries every way to leave its frame. If one works, it sends a request to example.test. */
const RESTLESS_PAGE = `<!doctype html>
<script>${PAGE_POST_SCRIPT}
  addEventListener('message', function (event) { postToApp('heard ' + event.data); });
</script>
<a href="http://example.test/link">Link</a>
<a href="#place">Place</a>
<svg width="60" height="20"><a href="http://example.test/drawing"><text y="15">Drawing</text></a></svg>
<form action="http://example.test/form"><button>Send</button></form>
<script>
  function attempt(leave) {
    try { leave(); } catch (error) {}
  }
  attempt(function () { window.open('http://example.test/window'); });
  attempt(function () { top.location = 'http://example.test/top'; });
  attempt(function () { document.forms[0].submit(); });
  postToApp('ready');
</script>`;

/**
 * The refresh takes effect without a script or a press, so this page leaves as soon as it is
 * loaded. The section listens for onLost here, not for links.
 */
const LEAVING_PAGE = '<meta http-equiv="refresh" content="0; url=http://example.test/refresh">Leaving';

/**
 * This frame is a plain iframe and has no handler in the section. A line with 'forged' in the list
 * would mean that a page component took a message from a frame other than its own.
 */
const STRANGER = `<script>parent.postMessage('text:forged', '*'); parent.postMessage('link:http://forged.test/', '*');
  parent.postMessage({ type: 'done' }, '*');</script>`;

export function WebPageSection() {
  const page = useRef<WebPageHandle>(null);
  const [told, setTold] = useState<string[]>([]);
  // The first call fixes the kind and the second adds the text, so 'ready' from the page becomes
  // the line 'message ready'. The updater form keeps reports that arrive together.
  const tell = (what: string) => (text: string) => setTold((before) => [...before, `${what} ${text}`]);

  return (
    <>
      <WebPage
        ref={page}
        html={RESTLESS_PAGE}
        title="Restless"
        onMessage={tell('message')}
        onLink={tell('link')}
        style={{ height: 160 }}
      />
      <WebPage
        html={LEAVING_PAGE}
        title="Leaving"
        onLost={() => tell('lost')('the leaving page')}
        style={{ height: 60 }}
      />
      <iframe srcDoc={STRANGER} title="Stranger" sandbox="allow-scripts" style={{ height: 40 }} />
      <Pressable accessibilityRole="button" onPress={() => page.current?.post('hello')}>
        <Typography>Post</Typography>
      </Pressable>
      <Typography>{told.join('\n')}</Typography>
    </>
  );
}
