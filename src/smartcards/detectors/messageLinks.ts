import type { AnchorLink } from '@/html/htmlText';
import { getUrlHost } from '@/mailSafety/domains';
import type { ActionCard } from '../types';
import { foldCase } from '../wordSearch';
import { createTopicCheck, isLookalike } from './linkContext';
import {
  ACTION_INTENT_RULES,
  ACTION_LINK_BOILERPLATE,
  ACTION_WORDS,
  CHECKIN_LINK_RULE,
  MANAGE_LINK_RULE,
} from './linkWords';
import type { MessageText } from './types';

const LINK_TEXT_MAX_LENGTH = 40;
const LINK_TEXT_MAX_WORDS = 5;

export const isSecureLink = (url: string): boolean => /^https:\/\//i.test(url);

/** Whether a link reads like a button. A link on a whole sentence doesn't. */
const isLabel = ({ href, text }: AnchorLink) =>
  text !== '' && text.length <= LINK_TEXT_MAX_LENGTH && isSecureLink(href);

/**
 * Finds the link to what the message asks the reader to do, by the labels of the links. With `message`, its text has to
 * mention the same subject.
 */
export function detectActionLink(
  links: readonly AnchorLink[],
  message?: MessageText,
): ActionCard | undefined {
  const isTopic = message && createTopicCheck(links, message);
  let best: ActionCard | undefined;
  let bestRank = ACTION_INTENT_RULES.length;
  for (const link of links) {
    if (!isLabel(link) || link.text.split(/\s+/).length > LINK_TEXT_MAX_WORDS) continue;
    const text = foldCase(link.text);
    if (!ACTION_WORDS.isIn(text)) continue;
    const rank = ACTION_INTENT_RULES.findIndex(
      ({ intent, words }, index) => index >= bestRank || (words.find(text) && !isLookalike(intent, text)),
    );
    if (rank === -1 || rank >= bestRank || ACTION_LINK_BOILERPLATE.isIn(text)) continue;
    const { intent } = ACTION_INTENT_RULES[rank]!;
    if (isTopic?.(intent) === false) continue;
    const host = getUrlHost(link.href);
    if (!host) continue;
    best = { kind: 'action', intent, label: link.text, url: link.href, host };
    bestRank = rank;
    if (rank === 0) break;
  }
  return best;
}

interface TripLink {
  url: string;
  label: string;
}

export interface TripLinks {
  checkin?: TripLink;
  manage?: TripLink;
}

/** Finds the link for changing a booking and the one for checking in. */
export function findTripLinks(links: readonly AnchorLink[]): TripLinks {
  const found: TripLinks = {};
  for (const link of links) {
    if (!isLabel(link)) continue;
    const text = foldCase(link.text);
    const tripLink = { url: link.href, label: link.text };
    if (!found.checkin && CHECKIN_LINK_RULE.isIn(text)) found.checkin = tripLink;
    else if (!found.manage && MANAGE_LINK_RULE.isIn(text)) found.manage = tripLink;
  }
  return found;
}
