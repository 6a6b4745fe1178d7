/** A file input has to stay where it is, or what is being chosen right now never arrives. */
const openContents = 'body > :not(.lock-screen, script, input[type=file])';

/**
 * Takes all pages out of the document: the browser's menu can save what is merely hidden. Gives the function that brings
 * them back as they were.
 */
export function putPagesAway(): () => void {
  const parts = [...document.querySelectorAll<HTMLElement>(openContents)];
  const videos = parts.flatMap((part) => [...part.querySelectorAll('video')]);
  const playing = videos.filter((video) => !video.paused || video.srcObject); // Browsers pause a camera that nobody sees.
  const scrolled = parts.flatMap(findScrolled);
  const moved = parts.map((part) => ({ part, place: document.createComment('') }));
  for (const { part, place } of moved) part.replaceWith(place);
  return () => {
    for (const { part, place } of moved) place.replaceWith(part);
    for (const { element, ...place } of scrolled) Object.assign(element, place);
    for (const part of parts) endArrival(part);
    for (const video of playing) void video.play().catch(() => {}); // The user can start it, too.
  };
}

function findScrolled(part: Element) {
  return [...part.querySelectorAll('*')]
    .map((element) => ({ element, scrollLeft: element.scrollLeft, scrollTop: element.scrollTop }))
    .filter(({ scrollLeft, scrollTop }) => scrollLeft || scrollTop);
}

/** To the browser all of it is new, and would fly in again. */
function endArrival(part: Element): void {
  for (const animation of part.getAnimations({ subtree: true })) {
    const isEndless = animation.effect?.getComputedTiming().endTime === Number.POSITIVE_INFINITY;
    if (animation.timeline === document.timeline && !isEndless) animation.finish();
  }
}
