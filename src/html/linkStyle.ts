export const LINK_COLOR = '#5383EC';

/** The look of a link that was made from a plain address. */
export const LINK_STYLE = `color:${LINK_COLOR};text-decoration:underline;`;
