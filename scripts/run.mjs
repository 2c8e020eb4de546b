import { spawn } from 'node:child_process';

// This folder works before the libraries are installed: plain Node, nothing else.
const [major, minor] = process.versions.node.split('.').map(Number);
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`Vorlix Mail needs Node 20.19 or newer, and this is Node ${process.versions.node}.`);
  process.exit(1);
}

/** Tools that ask nothing, report to nobody and print plain text. */
const QUIET = { CI: '1', EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', NO_COLOR: '1' };

/** Runs a program to its end, or for as long as it may take, and keeps what it prints. */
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

/** Runs what everything after it needs. A failure shows the program's output and ends in one sentence. */
export async function step(title, failure, command, args, settings) {
  console.log(`${title} …`);
  const { passed, output } = await run(command, args, settings);
  if (passed) return;
  console.error(`${output}\n${failure}`);
  process.exit(1);
}
