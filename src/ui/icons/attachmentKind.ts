/** The kinds of attachment that have a drawing, each with its file extensions. */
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

/** The extension of a file name, path or link. A name without a dot counts as an extension. */
export function getAttachmentFileExtension(fileName: FileName): string {
  const [path = ''] = (fileName ?? '').trim().split(/[?#]/, 1);
  return afterLastDot(path.slice(Math.max(path.lastIndexOf('/'), path.lastIndexOf('\\')) + 1));
}

/** The kind of a file, by its name. The name of a kind is accepted, too. */
export function getAttachmentIconType(fileName: FileName): AttachmentIconType {
  const name = (fileName ?? '').trim();
  const known =
    KIND_BY_NAME.get(name.toLowerCase()) ?? KIND_BY_EXTENSION.get(getAttachmentFileExtension(name));
  if (known) return known;

  // In a plain name such as "Invoice #12.pdf" the number sign begins no fragment.
  const isPlainName = !/[/\\]/.test(name);
  return (isPlainName && KIND_BY_EXTENSION.get(afterLastDot(name))) || 'undefined';
}
