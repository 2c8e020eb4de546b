import { type ReactNode, useLayoutEffect, useRef } from 'react';

const getWidth = (part: Element) => part.getBoundingClientRect().width;

/**
 * Shows as many characters as fit into the frame, half of them from the end. A style sheet paints them over the whole
 * text, so that searching, copying and screen readers still use all of it.
 */
function shorten(line: HTMLElement, frame: HTMLElement, text: string): void {
  delete line.dataset.shortened;
  const room = getWidth(frame);
  if (getWidth(line) <= room) return;
  line.style.setProperty('--size', getComputedStyle(frame).fontSize);
  const letters = Array.from(text);
  const fits = (count: number) => {
    const end = Math.floor(count / 2);
    const parts = [letters.slice(0, count - end), ['…'], letters.slice(letters.length - end)];
    line.dataset.shortened = parts.flat().join('');
    return getWidth(line) <= room;
  };
  let most = 0;
  let tooMany = letters.length;
  while (tooMany - most > 1) {
    const middle = Math.floor((most + tooMany) / 2);
    if (fits(middle)) most = middle;
    else tooMany = middle;
  }
  fits(most);
}

function ShortenedLine({ text }: { text: string }) {
  const line = useRef<HTMLSpanElement>(null);
  useLayoutEffect(() => {
    const { current } = line;
    const frame = current?.parentElement;
    // The observer watches the element around the frame: the frame itself may shrink with its text.
    const surroundings = frame?.parentElement;
    if (!current || !surroundings) return;
    const observer = new ResizeObserver(() => shorten(current, frame, text));
    observer.observe(surroundings);
    return () => observer.disconnect();
  }, [text]);
  return (
    <span ref={line} title={text}>
      {text}
    </span>
  );
}

/** A line of text that is shortened in its middle, which browsers don't do by themselves. */
export const shortenInMiddle = (text: ReactNode): ReactNode =>
  typeof text === 'string' ? <ShortenedLine text={text} /> : text;
