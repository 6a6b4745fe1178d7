import './PriorityQuadrantWidgetPreview.css';
import { texts } from '#l10n';
import { priorityColors } from './NoteTasksWidgetPreview';
import type { WidgetSize } from './WidgetPreviewFrame';
import { widgetSample } from './WidgetSample';

const shownCounts = { small: 0, medium: 2, large: 7 };
const openCounts = [3, 5, 2, 7];

export function PriorityQuadrantWidgetPreview({ size }: { readonly size: WidgetSize }) {
  const t = texts.value;
  const { todosByPriority } = widgetSample();
  return (
    <div class="widget-quadrants">
      {[t.priorityHigh, t.priorityMedium, t.priorityLow, t.none].map((label, index) => (
        <section key={label} class="widget-quadrant widget-preview-glass">
          <header class="widget-quadrant-header" style={{ color: priorityColors[index] }}>
            <span class="widget-preview-dot" />
            <span class="widget-quadrant-label widget-preview-line">{label}</span>
            <span class="widget-quadrant-count">{openCounts[index]}</span>
          </header>
          {todosByPriority[index]?.slice(0, shownCounts[size]).map((todo) => (
            <p key={todo} dir="auto" class="widget-quadrant-todo widget-preview-line">
              {todo}
            </p>
          ))}
        </section>
      ))}
    </div>
  );
}
