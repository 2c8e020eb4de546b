/** A transparent picture. Without an address, the browser would draw the sign for a broken one. */
const CLEAR_PIXEL = 'R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7';

/** The end of the address that holds a picture's place. */
export const getPlaceMark = (attachmentId: string): string => `#${encodeURIComponent(attachmentId)}`;

/** Reserves the place of a picture that is being fetched. The page finds the place by this address. */
export const holdImagePlace = (attachmentId: string) => ({
  contentType: 'image/gif',
  content: CLEAR_PIXEL + getPlaceMark(attachmentId),
});
