import { isKnown, remember, stores } from './memory.mjs';
import { visit } from './visit.mjs';

const { BY } = process.env;
const PIN = '2468';

/** As the system shows a message by itself, and tells of the press on it. */
const press = (data) => ({
  actionIdentifier: 'expo.modules.notifications.actions.DEFAULT',
  notification: { date: 1, request: { identifier: 'm', trigger: { type: 'push' }, content: { data } } },
});

/** What starts the application when the phone has ended it, and what it is to show behind the lock. */
const LAUNCHES = {
  share: [
    { url: 'vorlixmail://expo-sharing', shared: ['content://photos.example/1'] },
    ({ see }) => see('harbour.jpg'),
  ],
  // It was ended to make room for the camera.
  photo: [
    { taken: { canceled: false, assets: [{ uri: 'file:///cache/boat.jpg', fileName: 'boat.jpg' }] } },
    ({ see }) => see('boat.jpg'),
  ],
  shortcut: [{ url: 'vorlixmail://quick-action/compose' }, ({ see }) => see('Send')],
  notification: [
    { press: press({ mailbox: 'alice-inbox', id: '90', userId: 'u_alice' }) },
    ({ seePage }) => seePage('everything that belongs to it'),
  ],
};

if (BY) {
  const [launch, look] = LAUNCHES[BY];
  const unlock = async (person) => {
    await person.see('Enter PIN code');
    await person.enterPin(PIN);
    await look(person);
  };
  await visit(unlock, { stores, pin: PIN, signsIn: !isKnown, launch });
} else {
  await visit(({ see }) => see('Key handover').then(remember), { stores, pin: PIN });
}
