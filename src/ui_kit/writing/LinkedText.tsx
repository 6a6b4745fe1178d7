import './LinkedText.css';
import { Fragment } from 'preact';
import { MarkedMatches } from './SearchMatchText';

/** A stretch of text; with an address it is a link. */
export interface TextSegment {
  readonly text: string;
  readonly href?: string;
}

interface LinkedTextProps {
  readonly segments: readonly TextSegment[];
  /** Its finds stand out. */
  readonly query?: string;
  readonly onOpenLink: (href: string) => void;
}

export function LinkedText({ segments, query = '', onOpenLink }: LinkedTextProps) {
  return (
    <>
      {segments.map(({ text, href }, index) =>
        href === undefined ? (
          <Fragment key={index}>
            <MarkedMatches text={text} query={query} />
          </Fragment>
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
            <MarkedMatches text={text} query={query} />
          </a>
        ),
      )}
    </>
  );
}
