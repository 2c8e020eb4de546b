// Everything that `window.vorlixDevice` can do, there from the start: modules run when they are first needed, and
// whoever drives the device may come earlier.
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
