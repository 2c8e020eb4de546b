/** Days are written in the device's language. Tests that import this run on an English one. */
Intl.DateTimeFormat = new Proxy(Intl.DateTimeFormat, {
  construct: (format, [locale = 'en-US', options]) => new format(locale, options),
});
