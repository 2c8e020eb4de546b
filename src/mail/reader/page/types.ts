/** What the script of a mail page is told about its page. */
export interface EmailBridgeOptions {
  /** Names the page in its messages. */
  source: string;
  /** Pictures that take longer are not waited for. */
  readyTimeoutMs: number;
  backgroundColor: string;
  /** The letter's colours stay as its sender chose them: its dark ground, too, then belongs to its light text. */
  keepsGround?: boolean;
  bodyPadding?: string;
  bodyColor?: string;
  /** Wider content is shrunk to the view's width, but never further than this. */
  minScale?: number;
}

/** What a mail page is told: a picture of its letter has been fetched. */
export interface ImageMessage {
  /** How the address of its place ends. */
  place: string;
  source: string;
}

/** What a mail page posts. */
export type BridgeMessage =
  | {
      /** Of the content as it is shown. */
      height: number;
      /** The page and its pictures are complete, or were waited for long enough. */
      ready: boolean;
      /** There is something to see. */
      painted: boolean;
      scale: number;
      source: string;
    }
  | { type: 'copyTemplate'; target: string; source: string }
  /** A pressed link leads to this place of the page, so far below its top. */
  | { type: 'place'; top: number; source: string }
  /** What stands below this place has moved so far down. */
  | { type: 'grown'; top: number; distance: number; source: string }
  /** It has begun to read the letter, which may take it a while. */
  | { type: 'started'; source: string };
