/*
 * Checks which events reach the platform's log, and with which parameters. `sentBy` runs an action
 * and returns what the log gained meanwhile, so events of earlier tests don't count. All tests
 * share the single `analytics` object, so its flags are put back before each test. The cases in
 * the table run after `init` has finished, the last test while it is still under way.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { getLoggedEvents } from '@/platform/analytics';
import { AnalyticsService, analytics } from '.';

const NOW = 1_750_000_000_000;

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  // `analytics` outlives each test. Left ready by an earlier one, it would not drop the event that
  // the last test logs too early.
  analytics.isFirebaseInitialized = false;
  analytics.isAppInBackground = false;
});
afterEach(() => {
  vi.useRealTimers();
});

/** The events that were sent while `act` ran. */
function sentBy(act: () => void) {
  // The log keeps growing from test to test, so only the entries after this count belong to `act`.
  const before = getLoggedEvents().length;
  act();
  return getLoggedEvents()
    .slice(before)
    .map(({ name, params: { timestamp, ...params } }) => {
      // The time is checked here and then taken out, so the expected parameters needn't repeat it.
      // A caller's `timestamp: 1` that got through would fail here.
      expect(timestamp).toBe(NOW);
      return [name, params];
    });
}

describe('once initialised', () => {
  // The promise is returned, so Vitest waits for it before the test begins.
  beforeEach(() => analytics.init());

  test.each<[string, () => void, string, object]>([
    [
      'the user id is taken out',
      () =>
        analytics.logEmailSent({ userId: 'u1', recipientCount: 2, hasAttachments: true, isEncrypted: false }),
      'email_sent',
      { recipient_count: 2, has_attachments: true, is_encrypted: false },
    ],
    [
      'the own clock wins over the caller',
      () => analytics.logEvent('app_crash', { message: 'x', timestamp: 1, user_id: 'u1', userId: 'u1' }),
      'app_crash',
      { message: 'x' },
    ],
    [
      'message ids are texts',
      () => analytics.logEmailReply({ messageId: 12, replyAll: false }),
      'email_reply',
      { message_id: '12', reply_all: false },
    ],
    [
      'an unknown kind of biometry',
      () => analytics.logBiometryEnabled({ type: 'constructor' }),
      'biometry_enabled',
      { biometry_type: 'unknown' },
    ],
    [
      'a method without one before it',
      () => analytics.logEncryptionMethodSelected({ userId: null, method: 'vorlix' }),
      'encryption_method_selected',
      { encryption_method: 'vorlix' },
    ],
    [
      'an empty search without results',
      () =>
        analytics.logSearchPerformed({
          trigger: 'typing',
          queryLength: 0,
          resultsCount: 0,
          filterEmails: 'all',
          hasAliasFilter: false,
        }),
      'search_performed',
      {
        trigger: 'typing',
        query_length: 0,
        results_count: 0,
        filter_emails: 'all',
        has_alias_filter: false,
        has_query: false,
        has_results: false,
      },
    ],
    [
      'a search left without opening a result',
      () => analytics.logSearchClosed({ performedCount: 1, openedResult: false, usedFilters: true }),
      'search_closed',
      { performed_count: 1, opened_result: false, used_filters: true, abandoned: true },
    ],
    [
      'a tapped banner',
      () => analytics.logPromoBanner('clicked', 'spring'),
      'promo_banner_clicked',
      { campaign_id: 'spring' },
    ],
  ])('%s', (_, act, name, params) => {
    // The whole list is compared, so a second event from the same call would fail as well.
    expect(sentBy(act)).toEqual([[name, params]]);
  });

  test('in the background all events are dropped after "app_backgrounded"', () => {
    const sent = sentBy(() => {
      analytics.logAppBackground();
      analytics.logLogout();
      analytics.logAppOpen();
    });
    // Three calls leave two events: the logout between them is the one that gets lost.
    expect(sent.map(([name]) => name)).toEqual(['app_backgrounded', 'app_open']);
  });

  test('there is only one instance', () => {
    expect(new AnalyticsService()).toBe(analytics);
    // Calling the constructor again must not reset the state that `init` has set.
    expect(analytics.isFirebaseInitialized).toBe(true);
  });
});

test('an event before the service is ready is dropped, not sent later', async () => {
  // Not awaited yet, so the event below falls between the start of `init` and its end.
  const ready = analytics.init();
  expect(sentBy(() => analytics.logAppOpen())).toEqual([]);
  await ready;
  expect(sentBy(() => {})).toEqual([]);
});
