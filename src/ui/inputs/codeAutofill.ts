export const keepDigits = (text: string) => text.replace(/\D/g, '');

interface CodeEntry {
  getValue: () => string;
  enter: (code: string) => void;
}

/** Enters a code that the user has copied elsewhere. Each code is entered only once. */
interface CodeAutofill {
  /** Ignores the code that is on the clipboard now, because it may belong to an earlier entry. */
  skipPresentCode: (length: number) => void;
  attempt: (length: number) => Promise<void>;
}

export function createCodeAutofill(
  readClipboard: () => Promise<string>,
  { getValue, enter }: CodeEntry,
): CodeAutofill {
  let lastTaken: string | undefined;
  let baseline = Promise.resolve();

  /** A clipboard that can't be read counts as empty. */
  const readCode = async (length: number) => {
    const digits = keepDigits(await readClipboard().catch(() => ''));
    return digits.length === length ? digits : undefined;
  };

  return {
    skipPresentCode: (length) => {
      baseline = readCode(length).then((code) => {
        lastTaken ??= code;
      });
    },
    attempt: async (length) => {
      const isComplete = () => getValue().length === length;
      if (isComplete()) return;
      await baseline;
      const code = await readCode(length);
      // The user may have typed the code while the clipboard was read.
      if (code === undefined || code === lastTaken || isComplete()) return;
      lastTaken = code;
      enter(code);
    },
  };
}
