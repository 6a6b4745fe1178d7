const usualScale = 3;
/** What the smallest canvas of a current phone holds, in pixels. */
const mostPixels = 16_000_000;
const longestSide = 16_000;

/** The styles that a picture takes over. With all that a browser knows, a long note would take half a minute. */
const includeStyleProperties = [
  'display position z-index isolation box-sizing direction opacity overflow-x overflow-y object-fit object-position',
  'top right bottom left width height margin-top margin-right margin-bottom margin-left',
  'padding-top padding-right padding-bottom padding-left row-gap column-gap',
  'grid-template-columns column-count break-after orphans widows',
  'flex-grow flex-shrink flex-basis align-items justify-items justify-content',
  'color background-color background-image border-bottom-width border-bottom-style border-bottom-color',
  'border-top-left-radius border-top-right-radius border-bottom-left-radius border-bottom-right-radius',
  'font-family font-size font-weight line-height letter-spacing text-align white-space overflow-wrap text-wrap-style',
  'text-decoration-line text-decoration-color',
].flatMap((names) => names.split(' '));

/** An element as it is on the screen, sharp enough for any phone; a very long one gets fewer pixels. */
export async function pictureOfElement(element: HTMLElement): Promise<Blob> {
  const { domToBlob } = await import('modern-screenshot');
  const { offsetWidth: width, offsetHeight: height } = element;
  const scale = Math.min(usualScale, longestSide / height, Math.sqrt(mostPixels / (width * height)));
  await Promise.allSettled([...element.querySelectorAll('img')].map((image) => image.decode()));
  // The other sources of a picture would win over the one that is taken in.
  const filter = (node: Node) => node.nodeName !== 'SOURCE';
  const looks = { width, height, scale, filter, includeStyleProperties, onCloneEachNode: freeColumnHeights };
  return domToBlob(element, { ...looks, font: false, type: 'image/png' });
}

/** A text that goes on in the next column needs more height than its lines: the end of a column can stay blank. */
function freeColumnHeights(copy: Node): void {
  if (!(copy instanceof HTMLElement) || !copy.style.columnCount) return;
  for (const part of [copy, ...copy.querySelectorAll<HTMLElement>('*')]) {
    if (part.textContent) part.style.height = 'auto';
  }
}
