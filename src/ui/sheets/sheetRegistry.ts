export interface BottomSheetHandle {
  /** Opens the sheet at that detent; an open one moves there. Resolves when it stands. */
  present: (index?: number) => Promise<void>;
  /** Resolves when the sheet has gone. */
  dismiss: () => Promise<void>;
  close: () => Promise<void>;
  /** To the highest detent, opening the sheet if need be. */
  expand: () => Promise<void>;
  collapse: () => Promise<void>;
  snapToIndex: (index: number) => Promise<void>;
  resize: (index: number) => Promise<void>;
  /** Closes this sheet and those above it. */
  dismissStack: () => Promise<void>;
}

const mounted = new Map<string, BottomSheetHandle>();

/** Returns the end of it. */
export function registerSheet(name: string, sheet: BottomSheetHandle): () => void {
  mounted.set(name, sheet);
  return () => {
    // A screen that replaces another mounts its sheet before the old one goes.
    if (mounted.get(name) === sheet) mounted.delete(name);
  };
}

type Mount = () => Promise<void>;

const offers = new Set<Mount>();

/** For sheets that are mounted when somebody asks for one. Returns the end of it. */
export function offerSheets(mount: Mount): () => void {
  offers.add(mount);
  return () => {
    offers.delete(mount);
  };
}

/** Resolves when the offered sheets are there: for those that are opened by a ref, not by a name. */
export async function mountSheets(): Promise<void> {
  await Promise.all([...offers].map((mount) => mount()));
}

async function attempt(name: string, act: (sheet: BottomSheetHandle) => Promise<void>): Promise<void> {
  const sheet = mounted.get(name);
  try {
    if (sheet) await act(sheet);
  } catch (error) {
    console.warn(`[Sheets] "${name}" did not move:`, error);
  }
}

/** These three never fail; a name that no sheet bears does nothing. */
export async function presentSheet(name: string, index?: number): Promise<void> {
  if (!mounted.has(name)) await mountSheets();
  await attempt(name, (sheet) => sheet.present(index));
}
export const dismissSheet = (name: string) => attempt(name, (sheet) => sheet.dismiss());
export const resizeSheet = (name: string, index: number) => attempt(name, (sheet) => sheet.resize(index));
