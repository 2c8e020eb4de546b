/** Defined by the script that every page begins with. */
declare function postToApp(text: string): void;

document.addEventListener('DOMContentLoaded', () => {
  const content = document.getElementById('content')!;
  window.addEventListener('message', ({ data }) => {
    content.innerHTML = data;
  });
  postToApp('ready');
});
export default '';
