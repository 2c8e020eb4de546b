import type { CSSProperties, ReactNode } from 'react';

const line: CSSProperties = { display: 'inline-flex', maxWidth: '100%', verticalAlign: 'top' };
const half: CSSProperties = { minWidth: 0, overflow: 'hidden', whiteSpace: 'pre' };
const head: CSSProperties = { ...half, textOverflow: 'ellipsis' };
/** What has no room is cut off where the line ends, which is here on the left. */
const tail: CSSProperties = { ...half, direction: 'rtl' };

/** A line of text that is shortened in its middle, which browsers don't do by themselves. */
export function shortenInMiddle(text: ReactNode): ReactNode {
  if (typeof text !== 'string') return text;
  const letters = Array.from(text);
  const middle = Math.ceil(letters.length / 2);
  return (
    <span style={line}>
      <span style={head}>{letters.slice(0, middle).join('')}</span>
      <span style={tail}>
        <bdi dir="ltr">{letters.slice(middle).join('')}</bdi>
      </span>
    </span>
  );
}
