import { spawn } from 'node:child_process';

// The scripts in this folder run before the libraries are installed, so they use only Node.
const [major, minor] = process.versions.node.split('.').map(Number);
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`Vorlix Mail needs Node 20.19 or newer, and this is Node ${process.versions.node}.`);
  process.exit(1);
}

/** Makes tools ask no questions, send no reports and print plain text. */
const QUIET = { CI: '1', EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', NO_COLOR: '1' };

/** Runs a program until it ends or the time is over. Returns its output. */
export function run(command, args, settings = {}, timeout = 0) {
  return new Promise((resolve) => {
    const child = spawn(command, args, {
      env: { ...process.env, ...QUIET, ...settings },
      stdio: ['ignore', 'pipe', 'pipe'],
      timeout,
      killSignal: 'SIGKILL',
    });
    let output = '';
    for (const stream of [child.stdout, child.stderr]) {
      stream.setEncoding('utf8').on('data', (text) => {
        output += text;
      });
    }
    child.on('error', (error) => resolve({ passed: false, output: error.message }));
    child.on('close', (code) => resolve({ passed: code === 0, output }));
  });
}

/**
 * Runs a step that the following ones need. When it fails, prints the program's output and the message `failure`, and
 * ends.
 */
export async function step(title, failure, command, args, settings) {
  console.log(`${title} …`);
  const { passed, output } = await run(command, args, settings);
  if (passed) return;
  console.error(`${output}\n${failure}`);
  process.exit(1);
}
