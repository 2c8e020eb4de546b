import { besideEmptyApplication, type Line, measureOpening, servePage } from '../measure';
import { FIRST_ROW, readMailOnce } from '../readMailOnce';

export const line: Line = {
  title: 'Opening to the first rows of the inbox',
  async measure(browser) {
    const url = await servePage();
    const storageState = await readMailOnce(browser, url);
    return besideEmptyApplication(browser, () =>
      measureOpening(browser, url, (page) => page.getByText(FIRST_ROW).waitFor(), { storageState }),
    );
  },
};
