/*
 * Opens the application by fingerprint, sets the lock to apply immediately, and checks that the
 * PIN page returns after each stay in the background and opens by finger as well as by PIN.
 */
import { visit } from './visit.mjs';

const PIN = '2468';

await visit(
  async ({ see, seeRest, tap, enterPin }, phone) => {
    await tap('Use Fingerprint');
    await see('Key handover');
    for (const step of [
      'Profile',
      'Settings',
      'Privacy & Security',
      'PIN & Biometrics',
      'Never',
      'Immediately',
    ])
      await tap(step);
    if (phone.isSeenInRecents()) throw new Error('The list of recent applications shows the mail.');

    const leave = () => {
      phone.setAppState('background');
      phone.setAppState('active');
    };
    // Set before leaving, so that the sensor can't open the lock as soon as the application
    // returns.
    phone.sensor.finger = 'none';
    leave();
    await see('Enter PIN code');
    await seeRest();
    await see('Enter PIN code');
    phone.sensor.finger = 'right';
    await tap('Fingerprint');
    await tap('Back');
    await see('Blocked users');
    phone.sensor.finger = 'none';
    leave();
    await see('Enter PIN code');
    await enterPin(PIN);
    await see('Blocked users');
  },
  { pin: PIN, finger: 'right' },
);
