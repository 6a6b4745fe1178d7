import './CardLinkPreviewsBlock.css';
import { LinkPreviewCard } from './LinkPreviewCard';
import type { LinkPreviewServices } from './LinkPreviewServices';
import { previewedLinks } from './previewedLinks';

interface CardLinkPreviewsBlockProps {
  readonly text: string;
  readonly isCompleted: boolean;
  readonly services: LinkPreviewServices;
  /** Far from the screen it only takes its room. */
  readonly isNear?: boolean;
}

/** The pages that a text links to. It has its full height at once, so that nothing moves when a page was fetched. */
export function CardLinkPreviewsBlock({ text, isCompleted, services, isNear = true }: CardLinkPreviewsBlockProps) {
  const links = previewedLinks(text, services.preferences);
  if (links.length === 0) return null;
  return (
    <div class="link-previews" data-completed={isCompleted}>
      {links.map((link) =>
        isNear ? (
          <LinkPreviewCard key={link} link={link} services={services} />
        ) : (
          <span key={link} class="link-preview-room" />
        ),
      )}
    </div>
  );
}
