import type { LinkPreviewServices } from './LinkPreviewServices';
import { previewedLinks } from './previewedLinks';

const patienceMillis = 180;
const mostTexts = 16;
const mostLinks = 8;

/** Lets the last texts of a page that is about to be drawn come with what is already known of their links. */
export async function prepareLinkPreviews(texts: readonly string[], services: LinkPreviewServices): Promise<void> {
  const links = texts.slice(-mostTexts).flatMap((text) => previewedLinks(text, services.preferences));
  if (links.length === 0) return;
  const isLate = new Promise<void>((resolve) => setTimeout(resolve, patienceMillis));
  await Promise.race([services.linkPreviews.prepare(links.slice(-mostLinks)), isLate]);
}
