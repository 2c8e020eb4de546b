import { besideEmptyApplication, type Line, servePage, timeOpening } from '../measure';

export const line: Line = {
  title: 'Opening to the first usable screen',
  async measure(browser) {
    const url = await servePage();
    return besideEmptyApplication(browser, () =>
      timeOpening(browser, url, (page) => page.getByLabel('Email address').waitFor()),
    );
  },
};
