import UAParser from 'ua-parser-js';

/** What a browser or another client tells of itself; each may be missing. */
export interface ClientDescription {
  browser?: string;
  browserMajor?: string;
  deviceType?: string;
  vendor?: string;
  model?: string;
  os?: string;
}

export function parseUserAgent(userAgent: string): ClientDescription {
  // Without a text the library would describe this very browser.
  if (userAgent === '') return {};
  const { browser, device, os } = new UAParser(userAgent).getResult();
  return {
    browser: browser.name,
    browserMajor: browser.major,
    deviceType: device.type,
    vendor: device.vendor,
    model: device.model,
    os: os.name,
  };
}
