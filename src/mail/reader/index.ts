export { BlockquoteButton } from './header/BlockquoteButton';
export { Header } from './header/Header';
export { MessageHeader } from './header/MessageHeader';
export { buildEmailWebViewBridge, EMAIL_WEBVIEW_READY_TIMEOUT_MS } from './page/emailBridge';
export { MailPage } from './page/MailPage';
export { getReaderTabBarNavMetrics } from './tabBar/navMetrics';
export { ReaderTabBar } from './tabBar/ReaderTabBar';
export { BlockSenderBottomSheet } from './thread/BlockSenderBottomSheet';
export { ThreadsList } from './thread/ThreadsList';
