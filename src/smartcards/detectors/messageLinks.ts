import { getUrlHost } from '../domains';
import type { AnchorLink } from '../htmlText';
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

/** Whole sentences ask for nothing. */
const isLabel = ({ href, text }: AnchorLink) =>
  text !== '' && text.length <= LINK_TEXT_MAX_LENGTH && isSecureLink(href);

/** The one thing that a message wants its reader to do, judged by what its links say and whether `letter` speaks of it. */
export function detectActionLink(links: readonly AnchorLink[], letter?: MessageText): ActionCard | undefined {
  const isTopic = letter && createTopicCheck(links, letter);
  let best: ActionCard | undefined;
  let bestRank = ACTION_INTENT_RULES.length;
  for (const link of links) {
    if (!isLabel(link) || link.text.split(/\s+/).length > LINK_TEXT_MAX_WORDS) continue;
    const text = foldCase(link.text);
    if (!ACTION_WORDS.find(text)) continue;
    const rank = ACTION_INTENT_RULES.findIndex(
      ({ intent, words }, index) => index >= bestRank || (words.find(text) && !isLookalike(intent, text)),
    );
    if (rank === -1 || rank >= bestRank || ACTION_LINK_BOILERPLATE.find(text)) continue;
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

/** Where a trip can be changed and where its traveller checks in. */
export function findTripLinks(links: readonly AnchorLink[]): TripLinks {
  const found: TripLinks = {};
  for (const link of links) {
    if (!isLabel(link)) continue;
    const text = foldCase(link.text);
    const tripLink = { url: link.href, label: link.text };
    if (!found.checkin && CHECKIN_LINK_RULE.find(text)) found.checkin = tripLink;
    else if (!found.manage && MANAGE_LINK_RULE.find(text)) found.manage = tripLink;
  }
  return found;
}
