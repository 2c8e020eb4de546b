import { addToDevice } from './vorlixDevice';

let count = 0;
if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') {
  addToDevice({
    get storeReviews() {
      return count;
    },
  });
}

/** Whether the store can ask for a rating inside the application. */
export const canAskForReview = async (): Promise<boolean> => process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1';

/** The store decides whether it shows the question, and doesn't report that. */
export async function askForReview(): Promise<void> {
  count += 1;
}
