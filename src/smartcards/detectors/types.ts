/** What the detectors read of a message. */
export interface MessageText {
  subject?: string;
  /** Its own text, as lines. */
  text: string;
  /** When it was written. */
  date?: string | number;
}
