/** A copy of a text in which some places are replaced, from front to back; what lies between is copied in one piece. */
export class TextChanges {
  private readonly pieces: string[] = [];
  private copied = 0;

  constructor(private readonly text: string) {}

  replace(start: number, end: number, replacement: string) {
    this.pieces.push(this.text.slice(this.copied, start), replacement);
    this.copied = end;
  }

  /** The text itself when nothing was replaced. */
  finish(): string {
    return this.pieces.length ? this.pieces.join('') + this.text.slice(this.copied) : this.text;
  }
}
