const stoppers = new Set<() => void>();

/** Names what stops a player, for as long as it may sound. Gives the function that takes it back. */
export function registerPlaybackStopper(stop: () => void): () => void {
  stoppers.add(stop);
  return () => stoppers.delete(stop);
}

/** One thing sounds at a time: a player calls this before it starts, and whatever covers the page does. */
export function pauseAllMediaPlayback(except?: () => void): void {
  for (const stop of [...stoppers]) if (stop !== except) stop();
}
