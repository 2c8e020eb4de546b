/*
 * Defines the requests for grammar, translation, summaries and writing help on one RTK Query API,
 * and exports its hooks. The request objects become the bodies unchanged, so their property names
 * are those the service receives. Summaries and writing help also have separate body builders for
 * the streamed way.
 */
import { createApi } from '@reduxjs/toolkit/query/react';
import { AI_API_URL } from '@/api/endpoints';
import { createAiApiBaseQuery } from '@/api/pipeline/aiBaseQuery';

export interface GrammarError {
  incorrect: string;
  correct: string;
}

export interface TranslateLanguage {
  lang: string;
  name: string;
}

interface TranslationRequest {
  /** Without it, the service detects the language. */
  from?: string;
  to: string;
  mailbox: string;
  id: number;
}

/** One event of the summary's stream. The text "[DONE]" also ends the stream. */
export interface SummaryStreamEvent {
  /**
   * The text arrives in pieces under the `delta` type; the other types carry the outcome of the
   * stream.
   */
  type:
    | 'response.output_text.delta'
    | 'response.completed'
    | 'response.failed'
    | 'response.incomplete'
    | 'error';
  /**
   * Optional, so a reader must allow for events without text.
   */
  delta?: string;
}

interface SummarizerRequest {
  text: string;
}

interface WritingAssistantRequest {
  text: string;
  is_reply: boolean;
}

/** The bodies of the two requests that are answered by event streams. `openStream` sends them, not this API. */
export const buildSummarizerRequest = (text: string): SummarizerRequest => ({ text });

/**
 * `is_reply` defaults to false, so the body holds a boolean even when the caller leaves it out.
 */
export const buildWritingAssistantRequest = (text: string, is_reply = false): WritingAssistantRequest => ({
  text,
  is_reply,
});

/**
 * The store needs this API's reducer under `reducerPath` and its middleware, or the hooks can't
 * work.
 */
export const aiApi = createApi({
  reducerPath: 'aiApi',
  baseQuery: createAiApiBaseQuery,
  // The languages are a query, so components share one cached answer. The others are mutations,
  // which run only when triggered.
  endpoints: (build) => ({
    checkGrammar: build.mutation<{ result: GrammarError[] }, { text: string }>({
      query: (body) => ({ url: AI_API_URL.GRAMMAR_CHECKER.POST_TEXT, method: 'POST', body }),
    }),
    getTranslateLanguages: build.query<{ result: TranslateLanguage[] }, void>({
      query: () => AI_API_URL.TRANSLATE.GET_LANGUAGES,
    }),
    translateMessage: build.mutation<{ result: { html: string } }, TranslationRequest>({
      query: (body) => ({ url: AI_API_URL.TRANSLATE.POST_TRANSLATE, method: 'POST', body }),
    }),
    summarizeMessage: build.mutation<unknown, SummarizerRequest>({
      query: (body) => ({ url: AI_API_URL.SUMMARIZER.POST_TEXT, method: 'POST', body }),
    }),
    generateWritingAssistant: build.mutation<unknown, WritingAssistantRequest>({
      query: (body) => ({ url: AI_API_URL.WRITING_ASSISTANT.POST_DATA, method: 'POST', body }),
    }),
  }),
});

/**
 * RTK Query derives these names from the endpoints, so renaming an endpoint renames its hook.
 */
export const {
  useCheckGrammarMutation,
  useGetTranslateLanguagesQuery,
  useTranslateMessageMutation,
  useSummarizeMessageMutation,
  useGenerateWritingAssistantMutation,
} = aiApi;
