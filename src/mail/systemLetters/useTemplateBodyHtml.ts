import { skipToken } from '@reduxjs/toolkit/query';
import { useMemo } from 'react';
import type { MessageRow } from '@/mail/lists/types';
import { useGetTemplateBodyQuery } from '../lists/messageApi';
import { extractTemplateCopyTargets } from './templateBody';

const NO_TARGETS: ReadonlyMap<string, string> = new Map();

/** The body that a system message has on the content host; empty while it loads and when there is none. */
export function useTemplateBodyHtml(
  message: Pick<MessageRow, 'templateType' | 'templateData'> | null | undefined,
) {
  const url = (message?.templateType && message.templateData?.url) || null;
  const { data, isFetching } = useGetTemplateBodyQuery(url ?? skipToken);
  const html = (url && data) || '';
  const copyTargets = useMemo(() => (html ? extractTemplateCopyTargets(html) : NO_TARGETS), [html]);
  return { html, isLoading: url !== null && isFetching, copyTargets };
}
