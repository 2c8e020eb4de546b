// Everything that `window.vorlixDevice` can do.
import './analytics';
import './appearance';
import './appState';
import './backButton';
import './biometrics';
import './clipboard';
import './connectivity';
import './haptics';
import './incomingShares';
import './links';
import './notifications';
import './remoteConfig';
import './sound';
import './storeReview';
import './updater';
import './webPage';

/**
 * Importing this file loads the modules above. A module runs only when it is first used, so this function must be
 * called.
 */
export function loadSimulation(): void {}
