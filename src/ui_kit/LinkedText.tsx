import './LinkedText.css';
import { Fragment } from 'preact';

/** A stretch of text; with an address it is a link. */
export interface TextSegment {
  readonly text: string;
  readonly href?: string;
}

interface LinkedTextProps {
  readonly segments: readonly TextSegment[];
  readonly onOpenLink: (href: string) => void;
}

export function LinkedText({ segments, onOpenLink }: LinkedTextProps) {
  return (
    <>
      {segments.map(({ text, href }, index) =>
        href === undefined ? (
          <Fragment key={index}>{text}</Fragment>
        ) : (
          <a
            key={index}
            class="linked-text"
            href={href}
            onClick={(event) => {
              event.preventDefault();
              event.stopPropagation(); // The text around it does something else.
              onOpenLink(href);
            }}
          >
            {text}
          </a>
        ),
      )}
    </>
  );
}
