/** The kinds of attachment that have a drawing, with the file extensions that mean them. */
export const ATTACHMENT_EXTENSIONS = {
  video: ['mp4', 'mkv', 'avi', 'mov', 'webm'],
  pdf: ['pdf'],
  image: ['png', 'jpeg', 'jpg', 'gif', 'bmp', 'webp', 'svg'],
  sound: ['mp3', 'wav', 'ogg', 'flac'],
  archive: ['zip', 'rar', '7z'],
  excel: ['xlsx', 'xls', 'xml', 'csv'],
  ppt: ['pptx', 'ppt'],
  word: ['docx', 'doc'],
  code: ['js', 'ts', 'jsx', 'tsx', 'html', 'css', 'java', 'py', 'php', 'cc', 'script', 'json'],
  txt: ['txt', 'rtf'],
  exe: ['exe'],
  dmg: ['dmg'],
  figma: ['fig', 'figma'],
  undefined: [],
} as const satisfies Record<string, readonly string[]>;

export type AttachmentIconType = keyof typeof ATTACHMENT_EXTENSIONS;

const KINDS = Object.keys(ATTACHMENT_EXTENSIONS) as AttachmentIconType[];
const KIND_BY_NAME: ReadonlyMap<string, AttachmentIconType> = new Map(KINDS.map((kind) => [kind, kind]));
const KIND_BY_EXTENSION: ReadonlyMap<string, AttachmentIconType> = new Map(
  KINDS.flatMap((kind) =>
    ATTACHMENT_EXTENSIONS[kind].map((extension): [string, AttachmentIconType] => [extension, kind]),
  ),
);

type FileName = string | null | undefined;

function afterLastDot(name: string): string {
  return name.slice(name.lastIndexOf('.') + 1).toLowerCase();
}

/** Of a file name, path or link; a name without a dot is its own extension. */
export function getAttachmentFileExtension(fileName: FileName): string {
  const [path = ''] = (fileName ?? '').trim().split(/[?#]/, 1);
  return afterLastDot(path.slice(Math.max(path.lastIndexOf('/'), path.lastIndexOf('\\')) + 1));
}

/** The kind of a file, from its name. The name of a kind stands for that kind. */
export function getAttachmentIconType(fileName: FileName): AttachmentIconType {
  const name = (fileName ?? '').trim();
  const known =
    KIND_BY_NAME.get(name.toLowerCase()) ?? KIND_BY_EXTENSION.get(getAttachmentFileExtension(name));
  if (known) return known;

  // "Invoice #12.pdf" is no link, so nothing of it is a fragment.
  const isPlainName = !/[/\\]/.test(name);
  return (isPlainName && KIND_BY_EXTENSION.get(afterLastDot(name))) || 'undefined';
}
