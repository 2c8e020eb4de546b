/*
 * Runs `useForm` in a mounted component with a stub store, and covers repeated submission, late
 * answers and stored values that change. `openForm` mounts the form and returns `shown`, whose
 * `current` is replaced at each render, so a test must read it afresh after each change.
 * `holdAnswer` supplies a handler whose promise stays open until the test calls `answer`, which
 * leaves time to look at the pending state.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';
import { mount } from '@/testing/mount';
import { useForm } from './useForm';

type Values = { name: string; note?: string };
/**
 * Derived from the hook's own parameter, so that the tests follow its options. Partial, because
 * `Page` supplies an `initial`.
 */
type Options = Partial<Parameters<typeof useForm<Values>>[0]>;
type Shown = { current: ReturnType<typeof useForm<Values>> };

function Page({ options, shown }: { options: Options; shown: Shown }) {
  shown.current = useForm({ initial: { name: '' }, ...options });
  return null;
}

function openForm(options: Options) {
  // A test switches accounts by changing this object in place. `getState` returns the same object,
  // so `isAwaited` sees the new id without a notification from the store.
  const state = { user: { activeUserId: 'u_alice' } };
  const store = { getState: () => state, subscribe: () => () => {}, dispatch: vi.fn() };
  const shown = {} as Shown;
  const draw = (now: Options) => (
    <Provider store={store as never}>
      <Page options={now} shown={shown} />
    </Provider>
  );
  const { render } = mount(draw(options));
  return { shown, state, redraw: (now: Options) => render(draw(now)) };
}

function holdAnswer() {
  // Does nothing until `onSubmit` is called, which puts the resolver of its own promise here.
  let answer = (_errors?: { name: string }) => {};
  const onSubmit = vi.fn(
    () =>
      new Promise<{ name: string } | undefined>((resolve) => {
        answer = resolve;
      }),
  );
  return { onSubmit, answer: (errors?: { name: string }) => act(async () => answer(errors)) };
}

test('a form asks once, with what was typed last, and shows what is refused', async () => {
  const { onSubmit, answer } = holdAnswer();
  const check = ({ name }: { name: string }) => (name ? {} : { name: 'Name is required!' });
  const { shown } = openForm({ check, onSubmit });

  await act(async () => void shown.current.submit());
  expect(shown.current.errors.name).toBe('Name is required!');
  expect(onSubmit).not.toHaveBeenCalled();

  // All three calls run before React draws again. The first `submit` must therefore find 'Alice'
  // in the ref and not in the state, and the second must be stopped by the open attempt, as
  // `isPending` is still false in this render.
  await act(async () => {
    shown.current.field('name').onChangeText('Alice');
    void shown.current.submit();
    void shown.current.submit();
  });
  expect(onSubmit.mock.calls).toEqual([[{ name: 'Alice' }, expect.any(Function)]]);
  expect(shown.current).toMatchObject({ isPending: true, errors: {} });
  await answer({ name: 'Taken' });
  expect(shown.current).toMatchObject({ isPending: false, errors: { name: 'Taken' } });
});

test.each([
  [
    'another account',
    ({ state }: ReturnType<typeof openForm>) => {
      state.user.activeUserId = 'u_bob';
    },
  ],
  ['a form begun anew', ({ shown }: ReturnType<typeof openForm>) => shown.current.reset()],
])('a late answer changes nothing in %s', async (_name, change) => {
  const { onSubmit, answer } = holdAnswer();
  const form = openForm({ onSubmit });
  await act(async () => void form.shown.current.submit());
  act(() => change(form));
  // After a change of account the attempt is still the current one, so it ends the pending state
  // but drops the errors. After `reset` it is no longer current and touches neither.
  await answer({ name: 'Taken' });
  expect(form.shown.current).toMatchObject({ isPending: false, errors: {} });
});

test('values stored elsewhere meanwhile appear, except in fields that the user has changed', () => {
  const stored = { name: 'Alice', note: '' };
  const { shown, redraw } = openForm({ initial: stored, stored });
  act(() => shown.current.field('name').onChangeText('Al'));
  // 'Al' differs from the stored 'Alice', so the name counts as changed and stays. The note still
  // equals its stored value and follows. The missing `initial` has no effect, since state reads it
  // only at the first render.
  redraw({ stored: { name: 'Alicia', note: 'For work' } });
  expect(shown.current.values).toEqual({ name: 'Al', note: 'For work' });
});
