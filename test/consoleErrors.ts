/** Errors of the page since it began, for browsers whose console a test can't read. */
const errors: string[] = [];
Object.assign(window, { consoleErrors: errors });

const { error } = console;
console.error = (...values: unknown[]) => {
  errors.push(values.map((value) => (value instanceof Error ? value.stack : String(value))).join(' '));
  error(...values);
};
addEventListener('error', ({ message }) => errors.push(message));
addEventListener('unhandledrejection', ({ reason }) => errors.push(String(reason)));
