import { buildWritingAssistantRequest } from '../aiApi';

const frame = (marker: string, text: string) => `\n    ${marker}\n    ${text}\n    ${marker}\n`;
const USER_REQUEST = '--USER REQUEST--';
const LAST_MESSAGE = '--LAST MESSAGE--';

/**
 * Removes our markers from the answered message: with them, its sender could pass his own words off as the user's
 * request. All dashes before a marker's words go, so that no marker is left where one was hidden inside another.
 */
const withoutMarkers = (html: string) =>
  html.replace(/(?<!-)-+(?=(?:USER\s+REQUEST|LAST\s+MESSAGE)\s*--)/gi, '');

const prepareReplyAssistantRequest = (prompt: string, html: string) =>
  `${frame(USER_REQUEST, prompt)}${frame(LAST_MESSAGE, withoutMarkers(html))}  `;

/** `originalMessageHtml` is the answered message; null where there is none or the service may not read it. */
export const createWritingAssistantRequest = (prompt: string, originalMessageHtml: string | null) =>
  originalMessageHtml
    ? buildWritingAssistantRequest(prepareReplyAssistantRequest(prompt, originalMessageHtml), true)
    : buildWritingAssistantRequest(prompt);
