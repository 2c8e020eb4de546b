/*
 * Checks the rules by which a letter moves on: `stepLetter` takes a letter and an event, and
 * returns the next letter followed by commands. The table lets each of its events meet a letter in
 * every listed place. The groups after it feed the returned letter into further steps, for what a
 * single step can't show: Undo against the answer to the request, which draft is kept, and when
 * saves run. No time passes here; waits are read from the commands.
 */
import { describe, expect, test } from 'vitest';
import { createComposerForm } from '@/mail/composer/composerForm';
import type { LetterEvent } from './events';
import { beginLetter, type Fate, type Letter, type Place, UNSAVED } from './letter';
import { stepLetter } from './stepLetter';

const alice = { id: 'a', name: 'Alice', address: 'alice@x.example' };
const form = { ...createComposerForm(alice), subject: 'Lunch' };
const changed = { ...form, subject: 'Late lunch' };
const trace = { subject: 'Lunch', since: 0, marks: ['lunch'], files: [] };
const copy = { id: '9', mailbox: 'sent' };
/**
 * Has the same id as the `draftId` of the letters in `sending` and `sent`. `made` below has
 * another one, so a test can tell which of the two drafts a letter holds.
 */
const draft = { id: '7', mailbox: 'drafts', marks: ['lunch'] };
const made = { id: '8', mailbox: 'drafts' };

/**
 * `place` is set last, so `more` can't replace it.
 */
const at = (place: Place, more: Partial<Letter> = {}): Letter => ({
  ...beginLetter({ id: 'letter', account: 'alice', folders: { sent: 'sent', drafts: 'drafts' }, form }),
  ...more,
  place,
});
const accepted: Fate = { is: 'accepted', copy, submissionId: 's' };
/**
 * The fate of the request and the state of Undo change independently of each other, so a letter
 * that is being sent is described by both.
 */
const sending = (fate: Fate, undo: 'offered' | 'over' | 'pressed'): Place => ({
  at: 'sending',
  trace,
  draftId: '7',
  fate,
  undo,
});

/** The places in which an event can meet a letter. */
const PLACES = {
  opening: at({ at: 'screen', doing: 'opening' }),
  written: at({ at: 'screen', doing: 'writing' }),
  pressed: at({ at: 'screen', doing: 'sending' }),
  closed: at({ at: 'closed' }, { saving: { ...UNSAVED, isUnderWay: true } }),
  preparing: at(sending({ is: 'preparing' }, 'offered')),
  underWay: at(sending({ is: 'under way' }, 'offered')),
  accepted: at(sending(accepted, 'offered')),
  unsettled: at(sending({ is: 'refused', reason: 'Full' }, 'over')),
  takenBack: at(sending(accepted, 'pressed')),
  awaited: at({ at: 'returning' }),
  sent: at({ at: 'sent', draftId: '7' }),
  discarded: at({ at: 'discarded' }),
  done: at({ at: 'done' }),
};
/**
 * Derived from the keys of PLACES, so a misspelt place in the table is a type error. Otherwise its
 * outcome would never be compared, since the loop goes over PLACES.
 */
type PlaceName = keyof typeof PLACES;

/**
 * On the screen, what is being done there stands for the place, as in 'writing'. Fate and Undo are
 * added only while sending, and news comes last, as in 'closed, unsent'.
 */
const describePlace = ({ place, news }: Letter): string => {
  const where = place.at === 'screen' ? place.doing : place.at;
  const more = place.at === 'sending' ? `, ${place.fate.is}, undo ${place.undo}` : '';
  return `${where}${more}${news ? `, ${news}` : ''}`;
};

/** The letter's new place and the commands, as "place: commands". */
function tell(letter: Letter, event: LetterEvent): string {
  // Only the types of the commands are listed; tests that care about their data look at the
  // commands themselves. Without commands, the trailing space is trimmed, which leaves for example
  // 'done:'.
  const [next, ...commands] = stepLetter(letter, event);
  return `${describePlace(next)}: ${commands.map(({ type }) => type).join(' ')}`.trim();
}

/** What an event leads to in each place. In places that aren't listed, it changes nothing. */
const FIELD: [event: LetterEvent, outcomes: Partial<Record<PlaceName, string>>][] = [
  [
    { type: 'written', form: changed },
    {
      opening: 'writing: waitToSave',
      written: 'writing: waitToSave',
      pressed: 'sending: waitToSave',
    },
  ],
  [{ type: 'sendPressed' }, { written: 'sending:' }],
  [
    { type: 'sendStopped' },
    { pressed: 'writing: waitToSave', preparing: 'sending, refused, undo offered: endUndo' },
  ],
  [
    { type: 'closed' },
    {
      opening: 'closed: save',
      written: 'closed: save',
      // Send goes on.
      pressed: 'sending, preparing, undo offered: offerUndo',
    },
  ],
  [
    { type: 'closed', isWriterGone: true },
    {
      opening: 'closed: save',
      written: 'closed: save',
      pressed: 'closed, unsent: save',
    },
  ],
  [
    { type: 'handedOver', form, trace },
    // Nothing leaves without a press on Send.
    {
      pressed: 'sending, ready, undo offered: send offerUndo',
      preparing: 'sending, ready, undo offered: send',
    },
  ],
  [
    { type: 'undoPressed' },
    {
      preparing: 'returning: holdBack say waitToSave show',
      underWay: 'sending, under way, undo pressed: holdBack',
      accepted: 'sending, accepted, undo pressed: holdBack cancel',
    },
  ],
  [
    { type: 'undoOver' },
    {
      preparing: 'sending, preparing, undo over:',
      underWay: 'sending, under way, undo over:',
      accepted: 'sent: followSent clearDrafts',
    },
  ],
  [
    { type: 'awaited' },
    {
      opening: 'returning: waitToSave',
      written: 'returning: waitToSave',
      pressed: 'returning: waitToSave',
      closed: 'returning: waitToSave',
      awaited: 'returning: waitToSave',
    },
  ],
  [{ type: 'opened' }, { closed: 'opening: waitToSave', awaited: 'opening: waitToSave' }],
  [{ type: 'notShown' }, { awaited: 'closed: save' }],
  [
    { type: 'discarded' },
    {
      opening: 'discarded: clearDrafts',
      written: 'discarded: clearDrafts',
      pressed: 'discarded: clearDrafts',
      // A save is running. Its draft is deleted once it has ended.
      closed: 'discarded:',
      preparing: 'discarded: holdBack say clearDrafts',
      underWay: 'sending, under way, undo pressed: holdBack',
      accepted: 'sending, accepted, undo pressed: holdBack cancel',
      awaited: 'discarded: clearDrafts',
      discarded: 'discarded: clearDrafts',
    },
  ],
  [{ type: 'told' }, { unsettled: 'returning: waitToSave show' }],
  [{ type: 'untold' }, { unsettled: 'closed, unsent: save tellNews' }],
  [
    { type: 'resumed' },
    {
      opening: 'closed: save',
      written: 'closed: save',
      pressed: 'closed, unsent: save tellNews',
      closed: 'closed:',
      preparing: 'closed, unsent: save tellNews',
      underWay: 'sending, unanswered, undo over: lookForCopy',
      accepted: 'sent: followSent clearDrafts',
      unsettled: 'closed, unsent: save tellNews',
      takenBack: 'sending, accepted, undo pressed: cancel',
      awaited: 'closed: save',
      sent: 'sent: clearDrafts',
      discarded: 'discarded: clearDrafts',
      done: 'done: forget',
    },
  ],
  [
    { type: 'saved', form, draft, missing: 'none' },
    {
      opening: 'opening: refreshDrafts',
      written: 'writing: refreshDrafts',
      pressed: 'sending: refreshDrafts',
      closed: 'closed: refreshDrafts',
      sent: 'sent: clearDrafts',
      discarded: 'discarded: clearDrafts',
    },
  ],
  [
    { type: 'saved', form, draft, missing: 'for now' },
    {
      opening: 'opening: refreshDrafts',
      written: 'writing: refreshDrafts',
      pressed: 'sending: refreshDrafts',
      closed: 'closed: refreshDrafts waitToSave',
      sent: 'sent: clearDrafts',
      discarded: 'discarded: clearDrafts',
    },
  ],
  [
    { type: 'saveFailed', why: 'unreachable' },
    {
      opening: 'opening: waitToSave',
      written: 'writing: waitToSave',
      closed: 'closed: waitToSave',
      sent: 'sent: clearDrafts',
      discarded: 'discarded: clearDrafts',
    },
  ],
  [
    { type: 'saveFailed', why: 'refused' },
    { closed: 'closed: waitToSave', sent: 'sent: clearDrafts', discarded: 'discarded: clearDrafts' },
  ],
  [
    { type: 'saveFailed', why: 'refused for good' },
    { closed: 'closed: tellNews', sent: 'sent: clearDrafts', discarded: 'discarded: clearDrafts' },
  ],
  [
    { type: 'saveFailed', why: 'signed out' },
    { closed: 'closed: release', sent: 'sent: clearDrafts', discarded: 'discarded: clearDrafts' },
  ],
  [
    { type: 'cleared', ids: ['7'], isComplete: true },
    { sent: 'done: forget', discarded: 'done: forget' },
  ],
  [
    { type: 'cleared', ids: [], isComplete: false },
    { closed: 'closed: waitToSave', sent: 'sent: waitToSave', discarded: 'discarded: waitToSave' },
  ],
];

// A place that a row leaves out is compared with its own description and no commands. So
// `sendPressed` must leave `opening` at 'opening:', and an event that comes too late or twice is
// shown to do no harm there. The name stands on both sides to show in a failure which place it
// was. Changes in other fields, such as the draft, don't show here and are compared in the groups
// below.
test.each(FIELD)('%o', (event, outcomes) => {
  for (const [name, letter] of Object.entries(PLACES)) {
    const outcome = outcomes[name as PlaceName] ?? `${describePlace(letter)}:`;
    expect(`${name} → ${tell(letter, event)}`).toBe(`${name} → ${outcome}`);
  }
});

describe('the result of the request and Undo decide together', () => {
  // Here the record isn't partial, so each event needs an outcome for all three states of Undo.
  // While Undo is offered, even an accepted letter stays in `sending`; it becomes `sent` when the
  // offer is over, and is cancelled if Undo was pressed. A copy that was found brings no
  // submission id, and after Undo it leads to `sent` instead of a cancellation.
  test.each<[event: LetterEvent, outcomes: Record<'offered' | 'over' | 'pressed', string>]>([
    [
      { type: 'accepted', copy, submissionId: 's' },
      {
        offered: 'sending, accepted, undo offered: countDown',
        over: 'sent: followSent clearDrafts',
        pressed: 'sending, accepted, undo pressed: cancel',
      },
    ],
    [
      // The network has sent it twice.
      { type: 'accepted', copy, submissionId: 's', twin: made },
      {
        offered: 'sending, doubled, undo offered: cancelDouble',
        over: 'sending, doubled, undo over: cancelDouble',
        pressed: 'sending, doubled, undo pressed: cancelDouble',
      },
    ],
    [
      { type: 'doubleCanceled', copy, draft: made },
      {
        offered: 'sending, arrived, undo offered: countDown clearDrafts',
        over: 'sent: followSent clearDrafts',
        pressed: 'sent: say followSent clearDrafts',
      },
    ],
    [
      { type: 'refused', reason: 'Full' },
      {
        offered: 'sending, refused, undo offered: countDown',
        over: 'sending, refused, undo over: tellFailure',
        pressed: 'returning: say waitToSave show',
      },
    ],
    [
      { type: 'refused', reason: 'Closed', isHeldBack: true },
      {
        offered: 'sending, refused, undo offered: endUndo',
        over: 'sending, refused, undo over: tellFailure',
        pressed: 'returning: say waitToSave show',
      },
    ],
    [
      { type: 'unanswered', reason: 'Lost' },
      {
        offered: 'sending, unanswered, undo offered: lookForCopy',
        over: 'sending, unanswered, undo over: lookForCopy',
        pressed: 'sending, unanswered, undo pressed: lookForCopy',
      },
    ],
    [
      { type: 'copyFound', copy },
      {
        offered: 'sending, arrived, undo offered: countDown',
        over: 'sent: followSent clearDrafts',
        pressed: 'sent: say followSent clearDrafts',
      },
    ],
    [
      { type: 'copyUnclear' },
      {
        offered: 'sending, unclear, undo offered: countDown',
        over: 'sending, unclear, undo over: tellFailure',
        pressed: 'sending, unclear, undo pressed: tellFailure',
      },
    ],
  ])('%o', (event, outcomes) => {
    // The request has left and has no answer yet in each case, so only Undo makes the difference.
    for (const undo of ['offered', 'over', 'pressed'] as const) {
      const letter = at(sending({ is: 'under way' }, undo));
      expect(`${undo}: ${tell(letter, event)}`).toBe(`${undo}: ${outcomes[undo]}`);
    }
  });

  test('a second copy is cancelled also when it shows up late or the application was killed', () => {
    // The second copy is kept in the letter's fate. That is why `resumed` can ask for its
    // cancellation once more, in case the first command was lost with the application.
    const [doubled] = stepLetter(PLACES.accepted, { type: 'twinFound', twin: made });
    expect([
      describePlace(doubled),
      tell(doubled, { type: 'resumed' }),
      // The search that follows Undo finds it.
      tell(PLACES.takenBack, { type: 'twinFound', twin: made }),
    ]).toEqual([
      'sending, doubled, undo offered',
      'sending, doubled, undo over: cancelDouble',
      'sending, accepted, undo pressed:',
    ]);
  });

  test('a letter that has never left is not searched for in Sent Mail', () => {
    // With the fate 'ready', the request hasn't left, so a missing answer counts as a refusal. The
    // same event with 'under way' leads to `lookForCopy`, because the service may have the letter.
    const letter = at(sending({ is: 'ready' }, 'offered'));
    const outcome = tell(letter, { type: 'unanswered', reason: 'No network' });
    expect(outcome).toBe('sending, refused, undo offered: endUndo');
  });

  test('after a kill, the user is told only what is certain', () => {
    // Takes only the letter from the result and drops the commands. 'under way' comes back as
    // 'unanswered' with Undo over, while 'ready' goes straight back to a closed letter.
    const afterKill = (fate: Fate) => stepLetter(at(sending(fate, 'offered')), { type: 'resumed' })[0];
    const unanswered = afterKill({ is: 'under way' });
    // A missing copy proves that the letter is unsent. If the search gives no clear answer, the
    // news is 'unclear', which claims neither.
    expect([
      tell(unanswered, { type: 'copyFound', copy }),
      tell(unanswered, { type: 'copyMissing' }),
      tell(unanswered, { type: 'copyUnclear' }),
      describePlace(afterKill({ is: 'ready' })),
    ]).toEqual([
      'sent: followSent clearDrafts',
      'closed, unsent: save tellNews',
      'closed, unclear: save tellNews',
      'closed, unsent',
    ]);
    // Skips the letter and takes the first command, since `isAnnounced` is data that `tell`
    // doesn't show.
    const [, sent] = stepLetter(unanswered, { type: 'copyFound', copy });
    expect(sent).toMatchObject({ type: 'followSent', isAnnounced: false });
  });
});

describe('the letter’s draft', () => {
  const takenBack = PLACES.takenBack;

  test('is replaced by the one that the service makes of a cancelled letter', () => {
    // The letter holds draft 7 and gets draft 8 from the cancellation. The new draft takes over
    // the marks, and 7 isn't put among the older drafts. If the cancellation brings no draft, the
    // letter is left with none, and 7 isn't kept either.
    const known = { ...takenBack, draft };
    const [back] = stepLetter(known, { type: 'canceled', draft: made });
    expect([back.draft, back.olderDrafts]).toEqual([{ ...made, marks: ['lunch'] }, []]);
    expect(stepLetter(known, { type: 'canceled', draft: null })[0].draft).toBeNull();
  });

  test('is deleted when the user deletes the letter while it is being sent', () => {
    // Deleting an accepted letter only asks for its cancellation, and the answer decides. If it
    // was cancelled, the draft made from it is cleared away as well; if it was too late, the
    // letter counts as sent.
    const [unwanted] = stepLetter(PLACES.accepted, { type: 'discarded' });
    expect(tell(unwanted, { type: 'canceled', draft: made })).toBe('discarded: say clearDrafts');
    expect(tell(unwanted, { type: 'tooLate' })).toBe('sent: say followSent clearDrafts');
  });

  // `found` is the outcome when the loss of the draft is noticed, `told` the outcome after the
  // user has heard of it. A letter that is being written is saved at once, since it no longer has
  // a draft of its own. One that was discarded has nothing to tell.
  test.each<[PlaceName, found: string, told: string]>([
    ['written', 'writing: save tellParting', 'writing:'],
    ['pressed', 'sending: tellParting', 'sending:'],
    // The running save stores the letter beside it.
    ['closed', 'closed: tellParting', 'closed:'],
    ['underWay', 'sending, under way, undo offered: tellParting', 'sending, under way, undo offered:'],
    ['sent', 'sent: tellParting', 'sent: clearDrafts'],
    ['discarded', 'discarded:', 'discarded:'],
  ])('stays when another device has changed it, and the user is told: %s', (name, found, told) => {
    const event = { type: 'draftLost', id: '7', isChanged: true } as const;
    const known = { ...PLACES[name], draft };
    const [letter] = stepLetter(known, event);
    // In every row the letter lets go of draft 7, so the version from the other device is no
    // longer the letter's to replace or delete.
    expect([tell(known, event), letter.draft, tell(letter, { type: 'partingTold' })]).toEqual([
      found,
      null,
      told,
    ]);
    // Normally a complete clearing ends a sent letter with 'done: forget'. This one has to stay,
    // because the user hasn't been told yet and the notice would be lost with it.
    if (name === 'sent') expect(tell(letter, { type: 'cleared', ids: [], isComplete: true })).toBe('sent:');
  });

  test('that another device has changed is told of after a kill, also if the letter was sent', () => {
    // The flag is part of the letter and so outlives the commands. Without it, `resumed` gives
    // only `clearDrafts` for a sent letter.
    const parted = { ...PLACES.sent, isParted: true };
    expect(tell(parted, { type: 'resumed' })).toBe('sent: clearDrafts tellParting');
  });

  test('stays until the next one has every file', () => {
    // Draft 7 is set apart and the letter is saved as draft 8. While 8 still lacks files, 7 may
    // hold the only stored copy of them, so `clearDrafts` comes only with the save that reports
    // nothing missing.
    const known = { ...PLACES.written, draft };
    const [apart] = stepLetter(known, { type: 'draftKept', id: '7' });
    const next = { ...made, marks: ['more'] };
    const [incomplete, ...few] = stepLetter(apart, { type: 'saved', form, draft: next, missing: 'for now' });
    const [, ...more] = stepLetter(incomplete, { type: 'saved', form, draft: next, missing: 'none' });
    expect([few, more]).toEqual([
      [{ type: 'refreshDrafts' }],
      [{ type: 'refreshDrafts' }, { type: 'clearDrafts' }],
    ]);
  });
});

describe('saving', () => {
  // Changes only the subject, which is enough to make the form differ from the one saved last.
  const type = (letter: Letter, subject: string) =>
    stepLetter(letter, { type: 'written', form: { ...form, subject } });

  test('never overlaps: changes made during a save wait for its end', () => {
    const [writing] = type(PLACES.written, 'One');
    const [saving, save] = stepLetter(writing, { type: 'saveDue' });
    const [again] = type(saving, 'Two');
    // The save of 'One' is still running, so the second `saveDue` gives no command.
    const [waiting, ...none] = stepLetter(again, { type: 'saveDue' });
    // The event carries the form that was stored, 'One'. The letter holds 'Two' by now, and this
    // difference starts the next save at once.
    const saved = { type: 'saved', form: writing.form, draft, missing: 'none' } as const;
    const [, ...commands] = stepLetter(waiting, saved);
    expect([save, none, commands]).toEqual([
      { type: 'save' },
      [],
      [{ type: 'refreshDrafts' }, { type: 'save' }],
    ]);
  });

  test('waits longer after each failure, a minute at most, and no longer when the network is back', () => {
    let letter: Letter = PLACES.closed;
    const waits: number[] = [];
    // Each round ends the running save with a failure and starts the next one with `saveDue`, so
    // that there is again a save that can fail.
    for (let failures = 0; failures < 5; failures += 1) {
      const [failed, wait] = stepLetter(letter, { type: 'saveFailed', why: 'unreachable' });
      if (wait?.type === 'waitToSave') waits.push(wait.ms);
      [letter] = stepLetter(failed, { type: 'saveDue' });
    }
    // The wait doubles from 5000. The fifth would be 80,000 and is cut to 60,000.
    expect(waits).toEqual([5000, 10_000, 20_000, 40_000, 60_000]);
    // The loop has left a sixth save running. After it fails, `lineReturned` saves immediately and
    // doesn't sit out the minute.
    const [failed] = stepLetter(letter, { type: 'saveFailed', why: 'unreachable' });
    expect(tell(failed, { type: 'lineReturned' })).toBe('closed: save');
  });

  test('makes room for the letter that is being sent, and goes on if it isn’t sent', () => {
    const saving = { ...PLACES.written, saving: { ...UNSAVED, isUnderWay: true } };
    // A save is under way here, so pressing Send also gives `stopSaving`; in the table, where none
    // is running, it gives no command.
    const [pressed, stop] = stepLetter(saving, { type: 'sendPressed' });
    const [stopped] = stepLetter(pressed, { type: 'saveFailed', why: 'unreachable' });
    const [changed] = type(stopped, 'More');
    // While Send prepares the letter, neither `saveDue` nor `hurried` starts a save, though the
    // letter has changed. The change isn't forgotten: once Send stops, the letter waits to be
    // saved again.
    expect([
      stop,
      tell(changed, { type: 'saveDue' }),
      tell(changed, { type: 'hurried' }),
      tell(changed, { type: 'sendStopped' }),
    ]).toEqual([{ type: 'stopSaving' }, 'sending:', 'sending:', 'writing: waitToSave']);
  });

  test('stops after a final refusal until the letter changes, and tells the user once', () => {
    const refused = { type: 'saveFailed', why: 'refused for good' } as const;
    const [letter] = stepLetter(PLACES.closed, refused);
    const [resumed] = stepLetter(letter, { type: 'resumed' });
    // After an unreachable service, the same event would start a save. A final refusal would only
    // be repeated, since the letter is still the same.
    expect(tell(letter, { type: 'lineReturned' })).toBe('closed:');
    // The refusal comes a second time after a restart, but `tellNews` isn't given again.
    expect(tell(resumed, refused)).toBe('closed:');
    // A closed letter ignores `written`, so it has to be opened before it can change. The new
    // subject lifts the refusal, and closing saves it again.
    const [opened] = stepLetter(letter, { type: 'opened' });
    const [shorter] = type(opened, 'Shorter');
    expect(tell(shorter, { type: 'closed' })).toBe('closed: save');
  });
});
