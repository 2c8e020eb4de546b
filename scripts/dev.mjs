import { spawn } from 'node:child_process';
import { installLibraries } from './libraries.mjs';

await installLibraries();

// The page and the service must have the same host name and differ only in the port. Otherwise the browser sends no
// cookies.
const { PORT = '4600' } = process.env;
const settings = {
  EXPO_PUBLIC_LOCAL_SERVICE: '1',
  API_BASE_URL: `http://localhost:${PORT}`,
  IDENTITY_BASE_URL: `http://localhost:${PORT}/identity`,
  WS_BASE_URL: `ws://localhost:${PORT}`,
};
const service = spawn('tsx', ['watch', '--clear-screen=false', 'service/main.ts'], {
  stdio: ['ignore', 'inherit', 'inherit'],
});
spawn('expo', ['start'], { env: { ...process.env, ...settings }, stdio: 'inherit' }).on('exit', (code) => {
  service.kill();
  process.exitCode = code;
});
