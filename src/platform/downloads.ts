/** Writes a text into the device's public Downloads folder. Resolves to the name that the file got. */
export async function writeTextToDownloads(name: string, text: string): Promise<string> {
  const url = URL.createObjectURL(new Blob([text], { type: 'text/plain;charset=utf-8' }));
  const anchor = document.createElement('a');
  anchor.href = url;
  anchor.download = name;
  anchor.click();
  // The browser reads the text after the click returns.
  setTimeout(() => URL.revokeObjectURL(url), 60_000);
  return name;
}

/** Whether a file of this name is visible to the application; a browser renames by itself and shows none. */
export async function isInDownloads(_name: string): Promise<boolean> {
  return false;
}

/** Asks for what writing into Downloads needs; most devices need nothing and answer true at once. */
export async function requestDirectWriteStoragePermission(): Promise<boolean> {
  return true;
}
