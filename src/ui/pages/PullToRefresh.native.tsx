import { RefreshControl } from 'react-native';
import type { PullToRefresh as BrowserSide } from './PullToRefresh';

const SPINNER_OFFSET = 56;

/** The phone's own control. The list passes itself and further properties, which go on to it. */
export const PullToRefresh: typeof BrowserSide = ({ onRefresh, ...list }) => (
  <RefreshControl
    {...list}
    enabled={onRefresh !== undefined}
    onRefresh={onRefresh}
    progressViewOffset={SPINNER_OFFSET}
  />
);
