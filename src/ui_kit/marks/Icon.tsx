import './Icon.css';

/** An icon of a set, taken in by its name: `import add from 'icon:ic:round-add'`. */
export interface IconShape {
  readonly size: number;
  /** Most icons are one path; making it is much faster than reading markup. */
  readonly path?: string;
  readonly body?: string;
}

interface IconProps {
  readonly icon: IconShape;
  /** In pixels at the usual text size; icons grow with the text. */
  readonly size?: number;
  /** Arrows point the other way where people read from right to left. */
  readonly isMirrored?: boolean;
}

/** Takes the colour of the text around it. It says nothing to a screen reader: the control around it has a name. */
export function Icon({ icon, size = 24, isMirrored = false }: IconProps) {
  const look = {
    class: isMirrored ? 'icon icon-mirrored' : 'icon',
    style: { '--icon-size': `${size / 16}rem` },
    viewBox: `0 0 ${icon.size} ${icon.size}`,
  };
  if (icon.path) {
    return (
      <svg aria-hidden="true" {...look}>
        <path fill="currentColor" d={icon.path} />
      </svg>
    );
  }
  // The shapes come from the icon sets when the app is built.
  return <svg aria-hidden="true" {...look} dangerouslySetInnerHTML={{ __html: icon.body ?? '' }} />;
}
