/** The parts of a message that the detectors read. */
export interface MessageText {
  subject?: string;
  /** The text in lines, without what the message quotes. */
  text: string;
  /** When the message was written. */
  date?: string | number;
}
