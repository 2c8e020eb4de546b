import { visit } from './visit.mjs';

await visit(async ({ see, seePage, tap }, phone) => {
  await see('Key handover');
  await tap('Invoice 117');
  await seePage('everything that belongs to it');
  // Without this rule the phone blocks pictures with an `http://` address.
  await seePage('upgrade-insecure-requests');
  await tap('Back');
  await tap('Booking X7K2QP');
  await see('Oslo to Berlin');
  await tap('Back');
  // The animation thread moves the page of the folder.
  await tap('Sent');
  await see('The code for the gate');
  phone.share('content://photos.example/1');
  await see('harbour.jpg');
});
