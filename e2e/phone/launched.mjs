import { isKnown, remember, stores } from './memory.mjs';
import { visit } from './visit.mjs';

const { BY } = process.env;
const PIN = '2468';

/** A tap on a notification that the system has shown by itself, as the application receives it. */
const press = (data) => ({
  actionIdentifier: 'expo.modules.notifications.actions.DEFAULT',
  notification: { date: 1, request: { identifier: 'm', trigger: { type: 'push' }, content: { data } } },
});

/** What starts the application after the phone has ended it, and what it has to show once it is unlocked. */
const LAUNCHES = {
  share: [
    { url: 'vorlixmail://expo-sharing', shared: ['content://photos.example/1'] },
    ({ see }) => see('harbour.jpg'),
  ],
  // The phone ended the application to give its memory to the camera.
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
