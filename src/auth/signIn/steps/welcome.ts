export const WELCOME_TITLE = 'Welcome back to Vorlix Mail!';
