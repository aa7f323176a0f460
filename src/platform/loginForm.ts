let form: HTMLFormElement | null = null;

/**
 * The form that holds the inputs for account and password while the login screen shows. Browsers' password managers
 * fill in only what belongs to a form.
 */
export const loginForm = {
  add(input: HTMLElement): void {
    if (!form) {
      form = document.createElement('form');
      // Submitting it does nothing, even if a password manager calls `submit`. Otherwise the page would load anew.
      form.method = 'dialog';
      document.body.append(form);
    }
    form.append(input);
  },

  remove(input: HTMLElement): void {
    input.remove();
    if (!form || form.children.length) return;
    form.remove();
    form = null;
    // After a login without a new page, browsers offer to save the password when its form goes and the address is set.
    history.replaceState(history.state, '');
  },
};
