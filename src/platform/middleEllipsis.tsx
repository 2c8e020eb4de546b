import type { CSSProperties, ReactNode } from 'react';

const line: CSSProperties = {
  position: 'relative',
  display: 'inline-flex',
  maxWidth: '100%',
  verticalAlign: 'top',
};
/** Screen readers, the search of the page and selections find the text in one piece, at its place. */
const whole: CSSProperties = {
  position: 'absolute',
  inset: 0,
  overflow: 'hidden',
  whiteSpace: 'pre',
  opacity: 0,
};
const half: CSSProperties = { minWidth: 0, overflow: 'hidden', whiteSpace: 'pre' };
const head: CSSProperties = { ...half, textOverflow: 'ellipsis' };
/** What has no room is cut off where the line ends, which is here on the left. */
const tail: CSSProperties = { ...half, direction: 'rtl' };

/** A line of text that is shortened in its middle, which browsers don't do by themselves. */
export function shortenInMiddle(text: ReactNode): ReactNode {
  if (typeof text !== 'string') return text;
  const characters = Array.from(text);
  const middle = Math.ceil(characters.length / 2);
  return (
    <span style={line}>
      <span style={whole}>{text}</span>
      <span aria-hidden style={head}>
        {characters.slice(0, middle).join('')}
      </span>
      <span aria-hidden style={tail}>
        <bdi dir="ltr">{characters.slice(middle).join('')}</bdi>
      </span>
    </span>
  );
}
