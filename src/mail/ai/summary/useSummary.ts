/*
 * Runs the summary of one message from the tap on the button to the sheet that shows the text.
 * `summarize` answers from the cache if it can; otherwise it streams the text through a publisher
 * that limits renders, and stores the result at the end. State is kept together with the key of
 * its message, so a summary never appears under another one. `end` is the single way to break off
 * a request: closing the sheet, changing the message, unmounting and starting anew all go through
 * it.
 */
import { useEffect, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { analytics } from '@/analytics';
import { countCleanWords, stripHtml } from '@/mail/bodies/plainText';
import type { MessageRow } from '@/mail/records';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import type { BottomSheetHandle } from '@/ui/sheets';
import { copyText, showErrorToast, showSuccessToast } from '@/ui/toasts';
import { ENCRYPTED_REFUSAL } from '../privacy';
import { summaryCache } from './summaryCache';
import { summaryIntro } from './summaryIntro';
import { getSummaryPlainText } from './summaryItems';
import { readSummary } from './summaryReading';

const FEWEST_WORDS = 20;
const COPIED_MS = 3000;

/** The message to summarise. `getHtml` is a function, because reading a long message takes time. */
interface SummarySource {
  message: Pick<MessageRow, 'mailbox' | 'id' | 'encryptionType'>;
  getHtml: () => string;
}

interface SummaryState {
  /** The key of the summarised message. */
  subject: string;
  html: string;
  isStreaming: boolean;
}

const NOTHING: SummaryState = { subject: '', html: '', isStreaming: false };

/** Summarises the message that `source` names. When `source` changes to another message, the running request ends. */
export function useSummary(source: SummarySource | null) {
  const store = useStore<StoreState>();
  const haptics = useHaptics();
  const userId = useAppSelector((state) => state.user.activeUserId);
  const sheet = useRef<BottomSheetHandle>(null);
  const [summary, setSummary] = useState(NOTHING);
  const [isCopied, setCopied] = useState(false);
  const [isIntroSeen, setIntroSeen] = useState(() => summaryIntro.wasSeen(userId));
  // Keeps the value of the first render. `isIntroSeen` turns true with the tap, yet the
  // explanation has to stay while that first summary loads.
  const [wasKnown] = useState(isIntroSeen);
  // Does nothing while no request runs, so `end` may be called at any time and more than once.
  const stopReading = useRef(() => {});
  const subject = source ? `${source.message.mailbox}:${source.message.id}` : '';

  const end = useStableCallback(() => {
    stopReading.current();
    stopReading.current = () => {};
    // Keeps the text received so far. Returning the same object when nothing streams spares a
    // render.
    setSummary((now) => (now.isStreaming ? { ...now, isStreaming: false } : now));
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: ends the request when another message is shown
  useEffect(() => end, [subject, end]);

  useEffect(() => {
    if (!isCopied) return;
    const timer = setTimeout(() => setCopied(false), COPIED_MS);
    return () => clearTimeout(timer);
  }, [isCopied]);

  const summarize = useStableCallback(() => {
    // A second tap during the message's own request would otherwise start it again.
    if (!source || (summary.isStreaming && summary.subject === subject)) return;
    const { message } = source;
    summaryIntro.markSeen(userId);
    setIntroSeen(true);
    if (message.encryptionType) return showErrorToast(ENCRYPTED_REFUSAL);
    // Asked before `getHtml`, so that a known summary doesn't cost the slow reading of the
    // message.
    const known = summaryCache.get(userId, message);
    if (known) {
      setSummary({ subject, html: known, isStreaming: false });
      void sheet.current?.present();
      return;
    }
    const text = stripHtml(source.getHtml());
    if (!text) return showErrorToast('No text to summarize');
    if (countCleanWords(text) < FEWEST_WORDS) {
      return showErrorToast('This email is too short to summarize');
    }

    // Has to come before the new state is set, because it would clear the new `isStreaming` too.
    end();
    setSummary({ subject, html: '', isStreaming: true });
    let hasText = false;
    const show = (html: string, isStreaming: boolean) => {
      setSummary({ subject, html, isStreaming });
      // The sheet opens and the use is logged once for each request, when its first text arrives.
      if (hasText || !html) return;
      hasText = true;
      analytics.logSummarizerUsed();
      void sheet.current?.present();
    };
    const publisher = createPublisher((html) => show(html, true));
    const stop = readSummary(store, text, {
      onText: publisher.publish,
      onEnd: (html, failure) => {
        // A publication still waiting would run after the end and set `isStreaming` to true again.
        publisher.cancel();
        show(html, false);
        // Stores the full text from the stream, including a piece the publisher still held back,
        // under the account that was active at the tap.
        if (html) summaryCache.put(userId, message, html);
        if (failure) showErrorToast(failure);
        if (!html) void sheet.current?.dismiss();
      },
    });
    // After `stop` no `onEnd` follows that could cancel the publisher, so it happens here.
    stopReading.current = () => {
      publisher.cancel();
      stop();
    };
  });

  // The state may still belong to the previous message; then nothing of it is shown or copied.
  const html = summary.subject === subject ? summary.html : '';
  const copy = useStableCallback(async () => {
    const text = getSummaryPlainText(html);
    if (!text) return showErrorToast('No summary to copy');
    if (!(await copyText(text))) return;
    haptics.triggerLight();
    setCopied(true);
    showSuccessToast('Summary copied to clipboard');
  });

  const isStreaming = summary.isStreaming && summary.subject === subject;
  const isLoading = isStreaming && html === '';
  return {
    summarize,
    /** Ends the running request. */
    end,
    /** The button explains itself until its first summary has begun to arrive. */
    isIntroShown: !isIntroSeen || (isLoading && !wasKnown),
    /** The summary has been asked for, and none of its text has arrived. */
    isLoading,
    /** For `SummarizerBottomSheet`. */
    sheet: {
      ref: sheet,
      summaryHtml: html,
      isStreaming,
      isCopiedSummary: isCopied,
      onCopy: copy,
      onClose: end,
    },
  };
}

const PUBLISH_MS = 120;

/** Passes on the newest text, at most once in `PUBLISH_MS`. */
function createPublisher(show: (html: string) => void) {
  let newest = '';
  let publishedAt = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const publishNow = () => {
    timer = undefined;
    publishedAt = Date.now();
    show(newest);
  };
  return {
    publish(html: string) {
      newest = html;
      // The waiting timer reads `newest` when it fires, so it will pass on this text as well.
      if (timer !== undefined) return;
      // With a publication at 1000 and a new text at 1050, 1000 + 120 - 1050 leaves 70 ms to wait.
      // The first text goes out at once, since `publishedAt` starts at 0.
      const wait = publishedAt + PUBLISH_MS - Date.now();
      if (wait <= 0) publishNow();
      else timer = setTimeout(publishNow, wait);
    },
    cancel: () => clearTimeout(timer),
  };
}
