const usualScale = 3;
/** What the smallest canvas of a current phone holds, in pixels. */
const mostPixels = 16_000_000;
const longestSide = 16_000;

/** An element as it is on the screen, sharp enough for any phone; a very long one gets fewer pixels. */
export async function pictureOfElement(element: HTMLElement): Promise<Blob> {
  const { domToBlob } = await import('modern-screenshot');
  const { offsetWidth: width, offsetHeight: height } = element;
  const scale = Math.min(usualScale, longestSide / height, Math.sqrt(mostPixels / (width * height)));
  await Promise.allSettled([...element.querySelectorAll('img')].map((image) => image.decode()));
  // The other sources of a picture would win over the one that is taken in.
  const filter = (node: Node) => node.nodeName !== 'SOURCE';
  return domToBlob(element, { width, height, scale, filter, font: false, type: 'image/png' });
}
