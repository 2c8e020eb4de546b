// Before the phone takes Node's globals away.
const { setTimeout } = globalThis;

const DELAYS_MS = [0, 30, 5, 50];
let count = 0;

/** Native answers come late, and not in the order of the questions. */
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

/** A native module: takes every call and answers those that it was given an answer for. */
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
