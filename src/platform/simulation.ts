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

/** Modules run when they are first needed: so do these, at the first call. */
export function loadSimulation(): void {}
