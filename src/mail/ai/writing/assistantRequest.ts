import { buildWritingAssistantRequest } from '../aiApi';

const frame = (marker: string, text: string) => `\n    ${marker}\n    ${text}\n    ${marker}\n`;
const USER_REQUEST = '--USER REQUEST--';
const LAST_MESSAGE = '--LAST MESSAGE--';

/**
 * A letter that holds the markers could pass its own words off as the user's request. All dashes go that stand before one:
 * of two markers in each other, none is left.
 */
const withoutMarkers = (html: string) =>
  html.replace(/(?<!-)-+(?=(?:USER\s+REQUEST|LAST\s+MESSAGE)\s*--)/gi, '');

const prepareReplyAssistantRequest = (prompt: string, html: string) =>
  `${frame(USER_REQUEST, prompt)}${frame(LAST_MESSAGE, withoutMarkers(html))}  `;

/** `originalMessageHtml` is the message that is answered, where the service may read it. */
export const createWritingAssistantRequest = (prompt: string, originalMessageHtml: string | null) =>
  originalMessageHtml
    ? buildWritingAssistantRequest(prepareReplyAssistantRequest(prompt, originalMessageHtml), true)
    : buildWritingAssistantRequest(prompt);
