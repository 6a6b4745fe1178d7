const groups = ':is([role=radiogroup], [role=tablist])';

/** Options of which one is chosen, and tabs, are one stop for the Tab key; the arrow keys lead from each to the next. */
export function goThroughOptions(event: KeyboardEvent): void {
  if (event.key === 'Tab') {
    for (const group of document.querySelectorAll(`[data-top] ${groups}`)) makeOneStop(optionsIn(group));
    return;
  }
  const group = (event.target as Element).closest(groups);
  if (!group || event.defaultPrevented) return;
  const ahead = group.matches(':dir(rtl)') ? -1 : 1;
  const step = { ArrowDown: 1, ArrowUp: -1, ArrowRight: ahead, ArrowLeft: -ahead }[event.key];
  const options = optionsIn(group);
  const index = options.indexOf(event.target as HTMLElement);
  if (!step || index < 0) return;
  event.preventDefault();
  options.at((index + step) % options.length)?.focus(); // Some choices close their menu: Enter makes them.
}

function makeOneStop(options: readonly HTMLElement[]): void {
  const stop =
    options.find((option) => option === document.activeElement) ??
    options.find((option) => option.ariaChecked === 'true' || option.ariaSelected === 'true') ??
    options[0];
  for (const option of options) option.tabIndex = option === stop ? 0 : -1;
}

function optionsIn(group: Element): HTMLElement[] {
  return [...group.querySelectorAll<HTMLElement>('[role=radio], [role=tab]')];
}
