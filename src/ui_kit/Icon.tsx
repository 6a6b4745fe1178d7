import './Icon.css';

/** An icon of a set, taken in by its name: `import add from 'icon:ic:round-add'`. */
export interface IconShape {
  readonly size: number;
  readonly body: string;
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
  return (
    <svg
      aria-hidden="true"
      class={isMirrored ? 'icon icon-mirrored' : 'icon'}
      style={{ '--icon-size': `${size / 16}rem` }}
      viewBox={`0 0 ${icon.size} ${icon.size}`}
      // The shapes come from the icon sets when the app is built.
      dangerouslySetInnerHTML={{ __html: icon.body }}
    />
  );
}
