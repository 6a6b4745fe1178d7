import './WidgetPreviewFrame.css';
import type { ComponentChildren } from 'preact';

/** The first one of a widget is its usual size. */
export type WidgetSize = 'small' | 'medium' | 'large';

interface WidgetPreviewFrameProps {
  readonly size: WidgetSize;
  readonly children: ComponentChildren;
}

/** Gives the picture of a widget its shape. Its measures are those of a large phone; `--px` is one pixel there. */
export function WidgetPreviewFrame({ size, children }: WidgetPreviewFrameProps) {
  return (
    <div class="widget-preview" data-size={size} aria-hidden="true">
      {children}
    </div>
  );
}
