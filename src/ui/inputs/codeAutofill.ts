export const keepDigits = (text: string) => text.replace(/\D/g, '');

interface CodeEntry {
  getValue: () => string;
  enter: (code: string) => void;
}

/** Takes over a code that the user copied elsewhere, each one once. */
interface CodeAutofill {
  /** Leaves the code alone that is on the clipboard now: it may be from an earlier entry. */
  skipPresentCode: (length: number) => void;
  attempt: (length: number) => Promise<void>;
}

export function createCodeAutofill(
  readClipboard: () => Promise<string>,
  { getValue, enter }: CodeEntry,
): CodeAutofill {
  let lastTaken: string | undefined;
  let baseline = Promise.resolve();

  /** A clipboard that cannot be read holds no code. */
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
      // The entry may have been completed by hand while the clipboard was read.
      if (code === undefined || code === lastTaken || isComplete()) return;
      lastTaken = code;
      enter(code);
    },
  };
}
