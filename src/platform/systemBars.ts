/** `content` is the brightness of the clock and the buttons. The browser colours its own bar like `background`. */
export function setSystemBarsContent(content: 'light' | 'dark', background: string): void {
  document.documentElement.style.colorScheme = content === 'light' ? 'dark' : 'light';
  let themeColor = document.querySelector<HTMLMetaElement>('meta[name="theme-color"]');
  if (!themeColor) {
    themeColor = document.createElement('meta');
    themeColor.name = 'theme-color';
    document.head.append(themeColor);
  }
  themeColor.content = background;
}
