/** What a key goes to, inside a control of the kit too. */
const isOn = (selector: string, event: KeyboardEvent): boolean => {
  const focused = event.composedPath()[0];
  return focused instanceof Element && focused.matches(selector);
};

export const isTypedIntoField = (event: KeyboardEvent) => isOn(':read-write', event);

/** Whether Enter presses what has the focus. */
export const isPressedByEnter = (event: KeyboardEvent) => isOn('a, button, select, summary', event);

/** One of a list of the kit, which takes Enter whoever has prevented it. */
export const isInList = (event: KeyboardEvent) => isOn('[role="radio"]', event);
