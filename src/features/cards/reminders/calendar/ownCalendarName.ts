/** Of the calendar that a device of the user makes when there is none. */
export const ownCalendarName = 'Corvelin';
