/**
 * The application's texts for system messages, by type. The type comes from the service, so it is looked up in maps.
 */

const WELCOME =
  'Thank you for joining Vorlix Mail! 🎉 Your mailbox is ready, and it belongs to you alone: messages between two users are sealed before they leave the device, and nobody else holds the key. The service grows every week, and your ideas decide what comes next. Write encrypted mail to anyone, keep your address private with aliases, follow your parcels, flights and bookings at a glance, and take your mail with you on every device. If anything is unclear, our support team answers at any hour.';

/**
 * The emoji after the first exclamation mark has to be the one that TEMPLATE_INTROS passes to
 * getOpening, or it stays in the list.
 */
const ALIASES =
  'Give every shop, club and newsletter an address of its own! 🌟 An alias is a further address of your mailbox: mail to it reaches you, while your main address stays private. Create one in the settings under Aliases, choose it when you write, and switch it off as soon as you no longer want to hear from someone. Aliases show you who passes your address on, keep work and leisure apart, and stop unwanted mail at its source.';

/**
 * Has no exclamation mark, so its opening is simply the first 128 characters, and the emoji lies
 * beyond them.
 */
const DISCORD =
  'The Vorlix Mail community has a home of its own on Discord, and you are warmly invited. Meet the people who build the service, see new features before everyone else, ask for help at any time of the day, and vote on what comes next. 💬 Joining takes a minute and costs nothing.';

/**
 * The list shows everything up to the first full stop, so an abbreviation or a web address in the
 * first sentence would cut the intro short.
 */
const LINKS =
  'Follow Vorlix Mail and be the first to hear what is new. We share updates, tips for private mail and a look behind the scenes on Discord, Reddit, LinkedIn, Telegram and X. 💬 Pick the network that you like best and say hello.';

const ECOSYSTEM =
  'Vorlix Mail is part of a family of products that keep your digital life private: a companion for questions that stays on your side, a VPN for every network, and more to come, all from one maker and with one promise.';

/**
 * Shown in full when the message is opened, as this type has no HTML layout. The list has a
 * shorter sentence of its own.
 */
const PROMOTION =
  'Your AI agent can have a mail address of its own. Open the letter, copy the launch command and paste it into the agent: it connects by itself and tells you its address. It can then sign up for services, receive confirmation codes, answer enquiries and send you reports, while your own mailbox stays yours.';

/**
 * This line and the three below serve both as intro and as text. The three for workspaces also
 * stand as preheaders in their documents.
 */
const LOGIN_ALERT = 'A new device has logged in to your Vorlix Mail account.';
const OWNER_WELCOME = 'Add your team, set up your domain, manage everything from here.';
const OWNER_ECOSYSTEM = 'Encrypted mail, private VPN and on-device AI — for every seat.';
const MEMBER_ECOSYSTEM = 'Your encrypted inbox, plus VPN and on-device AI.';

/**
 * Counts UTF-16 units, of which an emoji takes two. One that lay across the limit would be cut in
 * half.
 */
const INTRO_LENGTH = 128;
/** Lists show the opening of a long message, cut where the line ends and without the emoji of its greeting. */
const getOpening = (text: string, emoji = '') => text.replace(`! ${emoji}`, '!').slice(0, INTRO_LENGTH);

/**
 * "promotion" has no entry here or among the builders, so it keeps the subject that the service
 * sent.
 */
export const TEMPLATE_SUBJECTS: ReadonlyMap<string, string> = new Map([
  ['welcome', 'Welcome to Vorlix Mail! 🚀'],
  ['aliases', 'Discover the Power of Aliases in Vorlix Mail! 🌟'],
  ['discord', 'Join Vorlix Mail Community on Discord! 💬'],
  ['links', 'Follow Vorlix Mail on social media 💬'],
  ['ecosystem', 'Welcome to Vorlix Ecosystem!'],
  ['login-alert', 'Did you log in from a new device?'],
  ['owner-ecosystem', 'Your plan includes more than email'],
]);

/**
 * Asked before the fixed subjects, so a type listed in both would get the built one. The name is
 * empty if the service sent none.
 */
export const TEMPLATE_SUBJECT_BUILDERS: ReadonlyMap<string, (organization: string) => string> = new Map([
  ['owner-welcome', (name: string) => `Welcome to Vorlix Mail — you're the owner of ${name}`],
  ['member-ecosystem', (name: string) => `Welcome to ${name} — here's what's included`],
]);

/**
 * Openings lose the emoji before they are cut, so the text behind it moves up: "Mail! 🎉 Your"
 * becomes "Mail! Your". A type without an entry keeps the service's intro.
 */
export const TEMPLATE_INTROS: ReadonlyMap<string, string> = new Map([
  ['welcome', getOpening(WELCOME, '🎉')],
  ['aliases', getOpening(ALIASES, '🌟')],
  ['discord', getOpening(DISCORD)],
  ['links', LINKS.slice(0, LINKS.indexOf('.') + 1)],
  ['ecosystem', ECOSYSTEM],
  ['login-alert', LOGIN_ALERT],
  ['owner-welcome', OWNER_WELCOME],
  ['owner-ecosystem', OWNER_ECOSYSTEM],
  ['member-ecosystem', MEMBER_ECOSYSTEM],
  ['promotion', 'An AI agent gets a mail address of its own in seconds: no keys, no set-up.'],
]);

/**
 * The keys also decide which types count as known when a message is opened. A type that has a
 * document but no entry here would still show what the service sent, while its row in the list
 * could already carry the application's subject and intro.
 */
export const TEMPLATE_TEXTS: ReadonlyMap<string, string> = new Map([
  ['welcome', WELCOME],
  ['aliases', ALIASES],
  ['discord', DISCORD],
  ['links', LINKS],
  ['ecosystem', ECOSYSTEM],
  ['login-alert', LOGIN_ALERT],
  ['owner-welcome', OWNER_WELCOME],
  ['owner-ecosystem', OWNER_ECOSYSTEM],
  ['member-ecosystem', MEMBER_ECOSYSTEM],
  ['promotion', PROMOTION],
]);
