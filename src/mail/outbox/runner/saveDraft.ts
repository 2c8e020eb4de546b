import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { htmlToPlainText } from '@/html/htmlText';
import { getIntro } from '../copies/announcedCopies';
import { type LostCopy, traceFiles } from '../copies/findCopy';
import { isDraftEmpty } from '../drafts/draftContent';
import { buildDraftPayload } from '../drafts/draftPayload';
import type { OwnDraft } from '../letter';
import { getMarkOfLetter } from '../requests/letterMark';
import { isSaved } from '../steps/saving';
import type { ComposerForm } from '../types';
import { readFiles } from './letterFiles';
import { checkDraft, findLostSave } from './ownDrafts';
import { adoptTwin } from './twins';
import { isPassing, isSignedIn, type LetterAtWork } from './work';

/** The status for a request that is larger than the service accepts. */
const TOO_LARGE = 413;

/** Saves the letter as a draft at the service. Ends in "saved", "saveSkipped" or "saveFailed". */
export async function saveDraft(work: LetterAtWork): Promise<void> {
  try {
    if (!isSignedIn(work)) {
      work.hear({ type: 'saveFailed', why: 'signed out' });
      return;
    }
    await findLostSave(work);
    while (!(await store(work)));
  } catch (error) {
    console.debug('[Draft] A save failed:', error);
    work.hear({ type: 'saveFailed', why: judge(work, error as ApiError) });
  }
}

function judge(work: LetterAtWork, { status }: Partial<ApiError>) {
  if (!isSignedIn(work)) return 'signed out';
  if (isPassing(work, { status })) return 'unreachable';
  return status === TOO_LARGE ? 'refused for good' : 'refused';
}

/** False if it must be called again, because the draft has been deleted. */
async function store(work: LetterAtWork): Promise<boolean> {
  const { form, reference } = work.get();
  const { attachments, missing } = await readFiles(work);
  const letter = buildDraftPayload({ form, attachments, reference });
  const mark = getMarkOfLetter(letter);
  await checkDraft(work, mark);

  // The letter may have been sent meanwhile. An empty letter needs no new draft.
  const { draft } = work.get();
  if (!isSaved(work.get()) || (!draft && isDraftEmpty(form))) {
    work.hear({ type: 'saveSkipped' });
    return true;
  }
  const trace = draft ? null : traceFirstSave(work, form, letter.html, mark);
  work.hear(trace ? { type: 'firstSaveLeaves', trace } : { type: 'draftSays', mark });
  // The device must know the new content before the service does. Otherwise, after a kill, the draft would look like
  // one that another device has changed.
  await work.keep();
  if (!isSaved(work.get())) {
    if (!draft) work.hear({ type: 'lostSaveFound', draft: null });
    work.hear({ type: 'saveSkipped' });
    return true;
  }
  try {
    const body = draft ? { ...letter, replaceDraftId: Number(draft.id) } : letter;
    const { success, id, mailbox } = await work.requests.saveDraft(body);
    if (!success) throw new Error('The service has not stored the draft');
    const stored: OwnDraft = { id: String(id), mailbox, marks: [mark] };
    work.named.add(stored);
    if (trace) await adoptTwin(work, trace);
    work.hear({ type: 'saved', form, draft: stored, missing });
    return true;
  } catch (error) {
    const { status } = error as Partial<ApiError>;
    if (draft && status === 404) {
      work.hear({ type: 'draftLost', id: draft.id, isChanged: false });
      return false;
    }
    if (!draft && !isOutage({ status })) work.hear({ type: 'lostSaveFound', draft: null });
    throw error;
  }
}

const traceFirstSave = (
  { named, contents }: LetterAtWork,
  form: ComposerForm,
  html: string,
  mark: string,
): LostCopy => ({
  subject: form.subject,
  intros: [getIntro(htmlToPlainText(html))],
  since: named.getNewestDate(),
  marks: [mark],
  files: traceFiles(form.attachments, contents),
});
