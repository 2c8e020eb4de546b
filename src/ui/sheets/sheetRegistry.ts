export interface BottomSheetHandle {
  /** Opens the sheet at that detent, or moves an open one there. Resolves when it has arrived. */
  present: (index?: number) => Promise<void>;
  /** Resolves when the sheet has closed. */
  dismiss: () => Promise<void>;
  close: () => Promise<void>;
  /** Moves the sheet to its highest detent, and opens it if needed. */
  expand: () => Promise<void>;
  collapse: () => Promise<void>;
  snapToIndex: (index: number) => Promise<void>;
  resize: (index: number) => Promise<void>;
  /** Closes this sheet and those above it. */
  dismissStack: () => Promise<void>;
}

const mounted = new Map<string, BottomSheetHandle>();

/** The returned function removes the sheet from the registry. */
export function registerSheet(name: string, sheet: BottomSheetHandle): () => void {
  mounted.set(name, sheet);
  return () => {
    // When a screen replaces another, its sheet is registered before the old one is removed.
    if (mounted.get(name) === sheet) mounted.delete(name);
  };
}

type Mount = () => Promise<void>;

const offers = new Set<Mount>();

/** Registers a function that mounts a screen's sheets when one of them is needed. The returned function removes it. */
export function offerSheets(mount: Mount): () => void {
  offers.add(mount);
  return () => {
    offers.delete(mount);
  };
}

/**
 * Mounts those sheets and resolves when they are there. Needed before a sheet is opened by its ref and not by its name.
 */
export async function mountSheets(): Promise<void> {
  await Promise.all([...offers].map((mount) => mount()));
}

async function attempt(name: string, act: (sheet: BottomSheetHandle) => Promise<void>): Promise<void> {
  const sheet = mounted.get(name);
  try {
    if (sheet) await act(sheet);
  } catch (error) {
    console.warn(`[Sheets] "${name}" could not be opened or closed:`, error);
  }
}

/** These three never reject. For a name without a sheet they do nothing. */
export async function presentSheet(name: string, index?: number): Promise<void> {
  if (!mounted.has(name)) await mountSheets();
  await attempt(name, (sheet) => sheet.present(index));
}
export const dismissSheet = (name: string) => attempt(name, (sheet) => sheet.dismiss());
export const resizeSheet = (name: string, index: number) => attempt(name, (sheet) => sheet.resize(index));
