// Kept here, because `startPhone` removes Node's globals.
const { setTimeout } = globalThis;

const DELAYS_MS = [0, 30, 5, 50];
let count = 0;

/** Delays each answer differently, because native code doesn't answer in the order of the calls. */
function late(answer) {
  answer.catch(() => {});
  count += 1;
  const delay = DELAYS_MS[count % DELAYS_MS.length];
  return new Promise((resolve) => setTimeout(() => resolve(answer), delay));
}

const isClass = (value) => value.prototype !== undefined;

const answerLate =
  (task) =>
  (...values) => {
    const answer = task(...values);
    return answer instanceof Promise ? late(answer) : answer;
  };

/** A native module that accepts every call and has results only for those in `answers`. */
export function answerAll(answers) {
  const tasks = new Map();
  const getTask = (name) => {
    if (!tasks.has(name)) tasks.set(name, answerLate(answers[name]));
    return tasks.get(name);
  };
  return new Proxy(answers, {
    get(known, name) {
      if (!(name in known) && typeof name !== 'symbol') return function silent() {};
      return typeof known[name] === 'function' && !isClass(known[name]) ? getTask(name) : known[name];
    },
    has: (known, name) => name in known,
  });
}
