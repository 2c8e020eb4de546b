import { getTypeByName } from '@/platform/typeByName';
import { getFileExtension } from './fileNames';

export const UNKNOWN_MIME_TYPE = 'application/octet-stream';

const MIME_TYPES = new Map([
  ['7z', 'application/x-7z-compressed'],
  ['csv', 'text/csv'],
  ['doc', 'application/msword'],
  ['docx', 'application/vnd.openxmlformats-officedocument.wordprocessingml.document'],
  ['eml', 'message/rfc822'],
  ['gif', 'image/gif'],
  ['heic', 'image/heic'],
  ['heif', 'image/heif'],
  ['htm', 'text/html'],
  ['html', 'text/html'],
  ['ics', 'text/calendar'],
  ['jpeg', 'image/jpeg'],
  ['jpg', 'image/jpeg'],
  ['json', 'application/json'],
  ['m4a', 'audio/mp4'],
  ['mov', 'video/quicktime'],
  ['mp3', 'audio/mpeg'],
  ['mp4', 'video/mp4'],
  ['odt', 'application/vnd.oasis.opendocument.text'],
  ['pdf', 'application/pdf'],
  ['png', 'image/png'],
  ['ppt', 'application/vnd.ms-powerpoint'],
  ['pptx', 'application/vnd.openxmlformats-officedocument.presentationml.presentation'],
  ['rar', 'application/vnd.rar'],
  ['rtf', 'application/rtf'],
  ['svg', 'image/svg+xml'],
  ['txt', 'text/plain'],
  ['wav', 'audio/wav'],
  ['webm', 'video/webm'],
  ['webp', 'image/webp'],
  ['xls', 'application/vnd.ms-excel'],
  ['xlsx', 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'],
  ['xml', 'application/xml'],
  ['zip', 'application/zip'],
]);

const IMAGE_EXTENSIONS = new Set(['bmp', 'gif', 'heic', 'heif', 'jpeg', 'jpg', 'png', 'webp']);
const IMAGE_MIME_TYPES = new Set([...IMAGE_EXTENSIONS].map((extension) => `image/${extension}`));

/**
 * The text after the last dot, or the whole name. `getFileExtension` returns nothing for a name without an extension.
 */
export const getNameEnding = (fileName: string): string =>
  fileName
    .slice(fileName.lastIndexOf('.') + 1)
    .trim()
    .toLowerCase();

/** The type from the service, or else the one that belongs to the name. */
export function getMimeType(fileName: string, contentType?: string): string {
  if (contentType?.trim()) return contentType;
  return MIME_TYPES.get(getNameEnding(fileName)) ?? UNKNOWN_MIME_TYPE;
}

/** Without parameters, white space and capital letters. */
const normalizeMimeType = (mimeType: string | undefined): string =>
  (mimeType ?? '').split(';', 1)[0]!.trim().toLowerCase();

/** Many programs send all files with one of these types. */
const TYPE_OF_ANYTHING = /^(application|binary)\/(x-)?(octet-?stream|binary|unknown|(force-)?download)$/;
/** Office files are archives, and some programs call them so. */
const TYPE_OF_ARCHIVES = /^application\/(x-)?zip(-compressed)?$/;

/** Whether the sender's type doesn't tell what a file is. */
export function saysNothing(contentType: string | undefined): boolean {
  const type = normalizeMimeType(contentType);
  return TYPE_OF_ANYTHING.test(type) || !/^[\w.+-]+\/[\w.+-]+$/.test(type);
}

/** The beginnings of pictures in base64. */
const FIRST_BYTES: readonly (readonly [RegExp, string])[] = [
  [/^iVBORw0KGg/, 'image/png'],
  [/^\/9j\//, 'image/jpeg'],
  [/^R0lGODdh|^R0lGODlh/, 'image/gif'],
  [/^UklGR.{6}XRUJQ/, 'image/webp'],
  [/^AAAA.GZ0eXBhdmlm/, 'image/avif'],
  [/^Qk[0-3]/, 'image/bmp'],
  [/^PHN2Zy|^PD94bWwg/, 'image/svg+xml'],
];

/** The type of a picture in base64, by its first bytes if its sender doesn't tell. Undefined if it isn't a picture. */
export function readPictureType(content: string, contentType?: string): string | undefined {
  if (!saysNothing(contentType)) return contentType;
  return FIRST_BYTES.find(([beginning]) => beginning.test(content))?.[1];
}

/**
 * The type for the device's other applications, without parameters. If the sender's type says too little, the name
 * decides.
 */
export async function getOwnType(fileName: string, contentType: string | undefined): Promise<string> {
  const type = normalizeMimeType(contentType);
  const isArchive = TYPE_OF_ARCHIVES.test(type);
  if (!isArchive && !saysNothing(type)) return type;
  const named = MIME_TYPES.get(getNameEnding(fileName)) ?? (await getTypeByName(fileName));
  return isArchive && named === UNKNOWN_MIME_TYPE ? type : named;
}

/** Whether the name tells a type. "Scan 24.12.2025" and "Dr. Fox" don't. */
const hasEnding = (fileName: string) => /\.\d*\p{L}[\p{L}\d]{0,9}\s*$/u.test(fileName);

type AttachmentKind = 'image' | 'pdf' | 'file';

/**
 * The extension counts more than the type, because services report wrong types more often than users give wrong names.
 */
export function getAttachmentKind(fileName: string, mimeType?: string): AttachmentKind {
  const extension = hasEnding(fileName) && getFileExtension(fileName.trim());
  if (extension) return IMAGE_EXTENSIONS.has(extension) ? 'image' : extension === 'pdf' ? 'pdf' : 'file';
  const type = normalizeMimeType(mimeType);
  return IMAGE_MIME_TYPES.has(type) ? 'image' : type === 'application/pdf' ? 'pdf' : 'file';
}

export const isImageFile = (fileName: string, mimeType?: string): boolean =>
  getAttachmentKind(fileName, mimeType) === 'image';

const EXTENSIONS = new Map([
  ['image/bmp', 'bmp'],
  ['image/gif', 'gif'],
  ['image/heic', 'heic'],
  ['image/heif', 'heif'],
  ['image/jpeg', 'jpg'],
  ['image/jpg', 'jpg'],
  ['image/png', 'png'],
  ['image/webp', 'webp'],
  ['video/mp4', 'mp4'],
  ['video/quicktime', 'mov'],
]);

/** For types with several endings, the last and usual one counts. */
const ENDINGS = new Map([...[...MIME_TYPES].map(([ending, type]) => [type, ending] as const), ...EXTENSIONS]);

/** Gives a received file without an ending the one that belongs to its type. */
export function withOwnEnding(fileName: string, contentType: string | undefined): string {
  const ending = ENDINGS.get(normalizeMimeType(contentType));
  return !ending || hasEnding(fileName) ? fileName : `${fileName}.${ending}`;
}

function getUrlName(url: string): string {
  const segment = url.split(/[?#]/, 1)[0]!.split('/').at(-1)!;
  try {
    return decodeURIComponent(segment);
  } catch {
    return segment;
  }
}

/**
 * Gives a chosen file a name with an extension, so that its recipient can open it. The phone's file pickers often know
 * only a type or URL.
 */
export function withFileExtension(name?: string, mimeType?: string, url?: string): string {
  const urlName = url ? getUrlName(url) : '';
  const base = name?.trim() || urlName;
  if (getFileExtension(base)) return base;
  const extension = EXTENSIONS.get(normalizeMimeType(mimeType)) ?? getFileExtension(urlName);
  return (base || 'Attachment') + (extension && `.${extension}`);
}
