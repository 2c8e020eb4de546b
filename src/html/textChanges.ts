/** A copy of a text in which some places are replaced, from front to back; what lies between is copied in one piece. */
export class TextChanges {
  private result = '';
  private copied = 0;
  private isChanged = false;

  constructor(private readonly text: string) {}

  replace(start: number, end: number, replacement: string) {
    if (start > this.copied) this.result += this.text.slice(this.copied, start);
    this.result += replacement;
    this.copied = end;
    this.isChanged = true;
  }

  /** The text itself when nothing was replaced. */
  finish(): string {
    return this.isChanged ? this.result + this.text.slice(this.copied) : this.text;
  }
}
