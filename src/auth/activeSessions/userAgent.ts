import UAParser from 'ua-parser-js';

/** What a browser or another client reports about itself. Each field may be missing. */
export interface ClientDescription {
  browser?: string;
  browserMajor?: string;
  deviceType?: string;
  vendor?: string;
  model?: string;
  os?: string;
}

export function parseUserAgent(userAgent: string): ClientDescription {
  // For an empty text the library would describe the browser that runs this code.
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
