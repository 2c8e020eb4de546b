/** A browser would draw a broken picture where there is none yet. */
const CLEAR_PIXEL = 'R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7';

/** How the address of a held place ends. */
export const getPlaceMark = (attachmentId: string): string => `#${encodeURIComponent(attachmentId)}`;

/** Holds the place of a picture that is on its way. The page finds it again by its address. */
export const holdImagePlace = (attachmentId: string) => ({
  contentType: 'image/gif',
  content: CLEAR_PIXEL + getPlaceMark(attachmentId),
});
