/*
 * Starts the service with the port and web folder from the environment, then prints its address
 * and the accounts to sign in with.
 */
import { ADAM, ALICE, BOB, CAROL, MIA, OLIVIA } from './seed/accounts';
import { startService } from './server';

const { PORT = '4600', WEB_DIR } = process.env;

function welcome(url: string): void {
  console.log(`\n${WEB_DIR ? 'Vorlix Mail' : 'The local service'} is at ${url}\n\nSign in as`);
  for (const { name, address, password, role } of [ALICE, BOB, CAROL, OLIVIA, ADAM, MIA]) {
    // Accounts without a role are shown with only the part before the "@".
    const login = role ? address : address.replace(/@.*/, '');
    console.log(`  ${login.padEnd(20)} ${password.padEnd(12)} ${name}${role ? `, ${role}` : ''}`);
  }
  console.log('Carol is also asked for a second factor: use the backup code 1111-2222 or 3333-4444.\n');
}

startService({ port: Number(PORT), webDir: WEB_DIR }).then(
  ({ url }) => welcome(url),
  (error: NodeJS.ErrnoException) => {
    // A taken port gets a short hint; other errors are printed whole.
    const isTaken = error.code === 'EADDRINUSE';
    console.error(isTaken ? `Port ${PORT} is taken: choose another one with the variable PORT.` : error);
    process.exitCode = 1;
  },
);
