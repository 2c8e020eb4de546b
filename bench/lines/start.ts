import { besideEmptyApplication, type Line, measureOpening, servePage } from '../measure';

/** Measures the start until the inbox can be used. The splash above it lasts a fixed time and doesn't count. */
export const line: Line = {
  title: 'Opening to the first usable screen beneath the splash',
  async measure(browser) {
    const url = await servePage();
    return besideEmptyApplication(browser, () =>
      measureOpening(browser, url, (page) => page.getByLabel('Email address').waitFor()),
    );
  },
};
