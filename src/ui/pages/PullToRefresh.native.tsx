import { RefreshControl } from 'react-native';
import type { PullToRefresh as BrowserSide } from './PullToRefresh';

const SPINNER_OFFSET = 56;

/** The phone's own control. The list puts itself inside, so whatever else it hands over goes along. */
export const PullToRefresh: typeof BrowserSide = ({ onRefresh, ...list }) => (
  <RefreshControl
    {...list}
    enabled={onRefresh !== undefined}
    onRefresh={onRefresh}
    progressViewOffset={SPINNER_OFFSET}
  />
);
