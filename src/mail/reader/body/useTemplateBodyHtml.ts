import { skipToken } from '@reduxjs/toolkit/query';
import { useMemo } from 'react';
import { useGetTemplateBodyQuery } from '@/mail/lists/messageApi';
import { useRetry } from '@/mail/live/useRetry';
import type { MessageRow } from '@/mail/records';
import { extractTemplateCopyTargets } from '@/mail/systemMessages/templateBody';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { copyText } from '@/ui/toasts';

const NO_TARGETS: ReadonlyMap<string, string> = new Map();

/**
 * The body of a system message, which lies on the service's content host. Empty while it is loading and when there is
 * none.
 */
export function useTemplateBodyHtml(
  message: Pick<MessageRow, 'templateType' | 'templateData'> | null | undefined,
) {
  const url = (message?.templateType && message.templateData?.url) || null;
  const { data, isFetching, refetch } = useGetTemplateBodyQuery(url ?? skipToken);
  // A failed request also gives an empty body. It is retried, because the cache would keep it.
  useRetry({ isError: data === '' && !isFetching, isSuccess: Boolean(data), refetch });
  const html = (url && data) || '';
  const copyTargets = useMemo(() => (html ? extractTemplateCopyTargets(html) : NO_TARGETS), [html]);
  const haptics = useHaptics();
  /** Copies the text to which a button of the message refers. */
  const copy = useStableCallback(async (target: string) => {
    const text = copyTargets.get(target);
    if (text && (await copyText(text))) haptics.triggerLight();
  });
  return { html, isLoading: url !== null && isFetching && data === undefined, copy };
}
