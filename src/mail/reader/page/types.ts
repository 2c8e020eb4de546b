/** The settings of the script in a mail page. */
export interface EmailBridgeOptions {
  /** Identifies the page in its messages. */
  source: string;
  /** The page counts as complete after this time, even without all pictures. */
  readyTimeoutMs: number;
  backgroundColor: string;
  /** The sender's colours aren't adapted. So light text also keeps its dark background. */
  keepsGround?: boolean;
  bodyPadding?: string;
  bodyColor?: string;
  /** Pictures with more pixels aren't shown. */
  mostPixels?: number;
  /** The smallest scale for content that is wider than the view. */
  minScale?: number;
}

/** Tells a mail page that one of its pictures has been fetched. */
export interface ImageMessage {
  /** The end of the address by which the page finds the picture's place. */
  place: string;
  source: string;
}

/** The messages that a mail page sends to the application. */
export type BridgeMessage =
  | {
      /** The height of the content after scaling. */
      height: number;
      /** The page and its pictures are complete, or the time for that is over. */
      ready: boolean;
      /** The page shows something. */
      painted: boolean;
      scale: number;
      source: string;
    }
  | { type: 'copyTemplate'; target: string; source: string }
  /** The user has pressed a link to a place in the page, `top` pixels below its beginning. */
  | { type: 'place'; top: number; source: string }
  /** The content below this place has moved down by this distance. */
  | { type: 'grown'; top: number; distance: number; source: string }
  /** The page has begun to load the message, which may take a while. */
  | { type: 'started'; source: string };
