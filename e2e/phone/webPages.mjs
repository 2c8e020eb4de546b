/**
 * The web pages on the phone. As hostile mail would, each page tries everything that the application doesn't forbid.
 */
export function createWebPages({ tell, report }) {
  const answers = new Map();

  const tellOf = ({ props }, method, nativeEvent) =>
    tell(method, { nativeEvent, messagingModuleName: props.messagingModuleName });

  return {
    post: (page, data) => tellOf(page, 'onMessage', { data }),
    /** Opens an address without a tap of the user, as hostile pages do to learn who reads them. */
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
