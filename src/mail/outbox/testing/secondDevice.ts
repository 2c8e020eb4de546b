import type { FullMessage } from '@/mail/records';
import type { createDice } from '@/testing/dice';
import type { TestClient } from '../../../../service/testing/client';

const DRAFTS = '/v1/mailboxes/alice-drafts/messages';

type Content = Pick<FullMessage, 'from' | 'to' | 'cc' | 'bcc' | 'subject'> & {
  html: string;
  attachments: object[];
  encryptionType: 'v2v' | 'password' | null;
  hint?: string;
  expiredAt?: string;
};

/** Adds something to a letter. `sign` is found again in its HTML or among its files. */
type Change = (content: Content, sign: string) => Partial<Content>;

const CHANGES: Change[] = [
  ({ html }, sign) => ({ html: `${html}<p>${sign}</p>` }),
  ({ html }, sign) => ({ html: `${html}<img src="data:image/png;base64,${sign}">` }),
  ({ html }, sign) => ({ html: `${html}<a href="https://fox.example/${sign}">here</a>` }),
  ({ attachments }, sign) => ({
    attachments: [...attachments, writeFile({ filename: `${sign}.txt`, size: 5, contentType: 'text/plain' })],
  }),
];

const writeFile = (file: { filename: string; size: number; contentType: string }) => ({
  ...file,
  contentDisposition: 'attachment',
  content: btoa(file.filename.padEnd(file.size).slice(0, file.size)),
});

/** Another device of the account, on which its user goes on with the same drafts. */
export function createSecondDevice(client: TestClient, { pick, roll }: ReturnType<typeof createDice>) {
  /** The drafts for which an encryption was chosen here, and that the first device hasn't read since. */
  const sealed = new Set<string>();

  async function store(draft: FullMessage, change: (content: Content) => Partial<Content>): Promise<void> {
    const { from, to, cc, bcc, subject, html, attachments = [], encryptionType = null } = draft;
    const { hint, expiredAt } = draft.encryptedContent ?? {};
    const content: Content = {
      ...{ from, to, cc, bcc, subject },
      html: String(html),
      attachments: attachments.map(({ filename, size, contentType }) =>
        writeFile({ filename, size, contentType }),
      ),
      encryptionType: encryptionType === 'file' ? null : encryptionType,
      ...(encryptionType === 'password' && { hint, expiredAt }),
    };
    const body = { ...content, ...change(content), replaceDraftId: draft.id };
    const { status } = await client.post('/v1/messages/drafts/submit', body);
    if (status !== 200) throw new Error(`The second device could not change a draft: ${status}`);
  }

  return {
    sealed,
    read: async (id: number): Promise<FullMessage> => (await client.get(`${DRAFTS}/${id}`)).body,

    /** Adds a word, a picture, a link or a file. Returns its sign. */
    async add(draft: FullMessage): Promise<string> {
      const sign = `s${Math.floor(roll() * 900_000) + 100_000}`;
      await store(draft, (content) => pick(CHANGES)(content, sign));
      return sign;
    },

    async seal(draft: FullMessage): Promise<void> {
      await store(draft, () => ({ encryptionType: 'v2v', hint: undefined, expiredAt: undefined }));
      sealed.add(String(draft.id));
    },
  };
}
