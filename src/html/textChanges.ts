/** Replaces parts of a text, from front to back. The text between them is copied in one piece. */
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

  /** Returns the same text when nothing was replaced. */
  finish(): string {
    return this.isChanged ? this.result + this.text.slice(this.copied) : this.text;
  }
}
