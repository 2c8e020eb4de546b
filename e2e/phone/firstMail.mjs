import { visit } from './visit.mjs';

const { log } = console;

await visit(async (person, phone) => {
  await person.see('Key handover');
  await person.tap('Invoice 117');
  await person.seePage('everything that belongs to it');
  await person.tap('Back');
  await person.tap('Booking X7K2QP');
  await person.see('Oslo to Berlin');
  await person.tap('Back');
  // Its page is moved by the animation thread.
  await person.tap('Sent');
  await person.see('The code for the gate');
  phone.share('content://photos.example/1');
  await person.see('harbour.jpg');
  log('The mail is there.');
});
