/** Puts the events of a stream together from pieces that may end anywhere, and passes on the data of each. */
export function createEventReader(onData: (data: string) => void) {
  let rest = '';
  let data: string[] = [];

  const readLine = (line: string) => {
    if (line === '') {
      const event = data;
      data = [];
      if (event.length > 0) onData(event.join('\n'));
    } else if (line.startsWith('data:')) {
      data.push(line.slice(line.startsWith('data: ') ? 6 : 5));
    }
  };

  return (piece: string): void => {
    // A line break of two characters may be split between two pieces.
    const lines = (rest + piece).split(/\r\n|\n|\r(?!$)/);
    rest = lines.pop() ?? '';
    for (const line of lines) readLine(line);
  };
}
