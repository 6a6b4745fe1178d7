/** As many reminders as a slow phone looks at in a fraction of a frame. */
export const portionLength = 20;
