export { BlockquoteButton } from './header/BlockquoteButton';
export { Header, type HeaderProps } from './header/Header';
export { MessageHeader, type MessageHeaderProps } from './header/MessageHeader';
export { buildEmailWebViewBridge, EMAIL_WEBVIEW_READY_TIMEOUT_MS } from './page/emailBridge';
export { MailPage, type MailPageProps } from './page/MailPage';
export { getReaderTabBarNavMetrics } from './tabBar/navMetrics';
export { ReaderTabBar, type ReaderTabBarProps } from './tabBar/ReaderTabBar';
