/** Dates are formatted in the device's language. Tests that import this file run on an English device. */
Intl.DateTimeFormat = new Proxy(Intl.DateTimeFormat, {
  construct: (format, [locale = 'en-US', options]) => new format(locale, options),
});
