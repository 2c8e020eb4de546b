/** Bodies of system messages, by file name. */
export const TEMPLATES = new Map([
  [
    'agents.html',
    `<!doctype html>
<html lang="en">
<head><meta charset="utf-8"><title>Mail for your agents</title></head>
<body style="margin:0;padding:24px;font-family:sans-serif;line-height:1.5">
  <h1 style="font-size:24px">Give your agent a mailbox</h1>
  <p>An agent gets an address of its own in seconds. Copy the command and paste it into the agent.</p>
  <template id="launch">Create a mailbox for yourself at Vorlix Mail &amp; tell me its address.</template>
  <button class="vm-copy-btn" data-copy-target="launch" style="min-height:44px;padding:0 20px;border-radius:12px">
    <span class="vm-copy-label">Copy</span>
  </button>
</body>
</html>`,
  ],
  [
    'spring.html',
    `<!doctype html>
<html lang="en">
<head><meta charset="utf-8"><title>Spring letter</title></head>
<body style="margin:0;padding:24px;font-family:sans-serif;line-height:1.5">
  <h1 style="font-size:24px">A quiet spring</h1>
  <p>Three small things became faster: search, folders and large files.</p>
</body>
</html>`,
  ],
]);
