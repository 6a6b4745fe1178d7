/** Enough to tell files apart in a report. */
export const shortBlobHash = (hash: string) => `${hash.slice(0, 12)}...${hash.slice(-4)}`;
