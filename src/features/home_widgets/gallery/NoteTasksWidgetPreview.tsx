import './NoteTasksWidgetPreview.css';
import { texts } from '#l10n';
import type { WidgetSize } from './WidgetPreviewFrame';
import { widgetSample } from './WidgetSample';

/** From the highest priority, light enough to be read on every ground that widgets have. */
export const priorityColors = ['#ffa8a3', '#ffd27d', '#8fe3d9', '#a9cbff'];
const counts = { small: 3, medium: 4, large: 7 };

export function NoteTasksWidgetPreview({ size }: { readonly size: WidgetSize }) {
  const { todos, openCount } = widgetSample();
  const rows = Array.from({ length: counts[size] }, (_, index) => (
    <p key={index} class="widget-todo">
      <span class="widget-todo-ring" style={{ color: priorityColors[index % priorityColors.length] }} />
      <span dir="auto" class="widget-preview-line">
        {todos[index % todos.length]}
      </span>
    </p>
  ));
  return (
    <>
      <header class="widget-todos-header">
        <span class="widget-preview-line">{texts.value.noteTasks}</span>
        <span dir="auto" class="widget-todos-count widget-preview-capsule widget-preview-glass">
          {openCount(10)}
        </span>
      </header>
      {rows}
    </>
  );
}
