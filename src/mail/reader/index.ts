export { BlockquoteButton } from './header/BlockquoteButton';
export { Header, type HeaderProps } from './header/Header';
export { MessageHeader, type MessageHeaderProps } from './header/MessageHeader';
export { getReaderTabBarNavMetrics } from './tabBar/navMetrics';
export { ReaderTabBar, type ReaderTabBarProps } from './tabBar/ReaderTabBar';
