/*
 * Defines the RTK Query endpoints that turn a recording into text and a message into speech. Voice
 * to text takes two requests: the upload answers with a `generation_id`, and the transcript is
 * queried with that. Small converters flatten the nested or binary answers, so components get a
 * plain transcript or a base64 string.
 */
import { createApi } from '@reduxjs/toolkit/query/react';
import { AI_API_URL } from '@/api/endpoints';
import { createAiApiBaseQuery } from '@/api/pipeline/aiBaseQuery';
import type { ApiError } from '@/api/types';

interface TranscriptAnswer {
  status?: string;
  result?: { results?: { channels?: { alternatives?: { transcript?: string }[] }[] } };
}

interface Transcript {
  /** In lower case. Empty while the service has no transcript yet. */
  status: string;
  text?: string;
}

const VOICE_OPTIONS = {
  model: '#g1_whisper-large',
  detect_language: 'true',
  detect_entities: 'true',
  measurements: 'true',
  numerals: 'true',
  profanity_filter: 'true',
  punctuate: 'true',
};

function buildVoiceForm(recording: Blob): FormData {
  const form = new FormData();
  form.append('audio', recording, 'recording.m4a');
  for (const [name, value] of Object.entries(VOICE_OPTIONS)) form.append(name, value);
  return form;
}

/**
 * Takes the first alternative of the first channel. A status without an alternative counts as no
 * transcript: "DONE" with an empty list gives an empty status, not "done".
 */
function readTranscript({ status, result }: TranscriptAnswer): Transcript {
  const spoken = result?.results?.channels?.[0]?.alternatives?.[0];
  return status && spoken
    ? { status: String(status).toLowerCase(), text: spoken.transcript }
    : { status: '' };
}

/**
 * `btoa` accepts only characters up to 255, so each byte becomes one character: 77, 97, 110 become
 * "Man" and then "TWFu". Decoding the bytes as UTF-8 instead would alter them.
 */
function toBase64(bytes: Uint8Array): string {
  let characters = '';
  for (const byte of bytes) characters += String.fromCharCode(byte);
  return btoa(characters);
}

/**
 * Reduces a failure to one string. The error's own text is used only for a numeric status without
 * data; otherwise the data is given as JSON, or "{}" when there is none.
 */
const describeFailure = ({ status, data, error }: ApiError): string =>
  typeof status === 'number' && !data && error ? error : JSON.stringify(data ?? {});

export const voiceApi = createApi({
  reducerPath: 'voiceApi',
  baseQuery: createAiApiBaseQuery,
  endpoints: (build) => ({
    /** Takes a recording of the type "audio/mp4". */
    sendVoice: build.mutation<{ generation_id: string }, Blob>({
      query: (recording) => ({
        url: AI_API_URL.VOICE_TO_TEXT.POST_VOICE,
        method: 'POST',
        body: buildVoiceForm(recording),
      }),
    }),
    getText: build.query<Transcript, { generationId: string }>({
      query: ({ generationId }) => AI_API_URL.VOICE_TO_TEXT.GET_TEXT(generationId),
      transformResponse: readTranscript,
    }),
    /** Returns the message read aloud, as an MP3 in base64. */
    sendTextToVoiceover: build.mutation<string, { mailbox: string; message: number }>({
      query: (body) => ({ url: AI_API_URL.TEXT_TO_VOICE.POST_TEXT, method: 'POST', body, answer: 'bytes' }),
      transformResponse: toBase64,
      transformErrorResponse: describeFailure,
    }),
  }),
});

export const { useGetTextQuery, useLazyGetTextQuery, useSendVoiceMutation, useSendTextToVoiceoverMutation } =
  voiceApi;
