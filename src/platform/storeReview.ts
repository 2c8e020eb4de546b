import { addToDevice } from './vorlixDevice';

let count = 0;
if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') {
  addToDevice({
    get storeReviews() {
      return count;
    },
  });
}

/** Whether the store can ask for a rating without leaving the application. */
export const canAskForReview = async (): Promise<boolean> => process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1';

/** The store decides whether it really asks, and tells nobody. */
export async function askForReview(): Promise<void> {
  count += 1;
}
