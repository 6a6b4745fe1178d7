// Lengths of time in milliseconds. Days of the calendar are counted by their dates: some have 23 hours, some 25.

const secondMillis = 1000;
export const minuteMillis = 60 * secondMillis;
export const hourMillis = 60 * minuteMillis;
export const dayMillis = 24 * hourMillis;
