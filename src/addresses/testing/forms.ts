/** Values as the forms for a signature and for an auto-reply send them. */
export const GARDEN_SIGNATURE = {
  name: 'Garden',
  content: '<p>Among the beds</p>',
  aliases: [],
  isDefault: false,
  appendVorlixSignature: true,
};
export const MAY_REPLY = {
  enabled: true,
  subject: 'Away',
  text: 'Back in May.',
  html: '<p>Back in May.</p>',
  start: '2027-04-01T10:00:00.000Z',
  end: null,
  addresses: [],
};
