import { besideEmptyApplication, type Line, measureOpening, servePage } from '../measure';

/** What the start costs: the splash, whose time is fixed, lies above a screen that already answers. */
export const line: Line = {
  title: 'Opening to the first usable screen beneath the splash',
  async measure(browser) {
    const url = await servePage();
    return besideEmptyApplication(browser, () =>
      measureOpening(browser, url, (page) => page.getByLabel('Email address').waitFor()),
    );
  },
};
