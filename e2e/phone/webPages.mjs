/** Mail is full of strangers: a page of the phone tries whatever the application doesn't forbid. */
export function createWebPages({ tell, report }) {
  const answers = new Map();

  const tellOf = ({ props }, method, nativeEvent) =>
    tell(method, { nativeEvent, messagingModuleName: props.messagingModuleName });

  return {
    post: (page, data) => tellOf(page, 'onMessage', { data }),
    /** Without the reader, as pages do that want to know who opened them. */
    tryToLeave(page) {
      const lockIdentifier = answers.size + 1;
      answers.set(lockIdentifier, true);
      const url = 'https://tracker.example/';
      tellOf(page, 'onShouldStartLoadWithRequest', { url, lockIdentifier });
      if (answers.get(lockIdentifier)) report('A web page leaves by itself.');
      if (page.props.thirdPartyCookiesEnabled !== false)
        report('A web page gets the cookies of other sites.');
    },
    module: {
      shouldStartLoadWithLockIdentifier: (shouldStart, lockIdentifier) =>
        void answers.set(lockIdentifier, shouldStart),
    },
  };
}
