import './RecentWidgetPreview.css';
import chat from 'icon:ic:baseline-chat-bubble';
import { Icon } from '#ui_kit';
import { widgetSample } from './WidgetSample';

const colors = ['#b5d8d3', '#c8d4a9', '#e8c4b0', '#a9c2d8'];

/** Notes and chats differ only in their mark. */
export function RecentWidgetPreview({ kind }: { readonly kind: 'notes' | 'chats' }) {
  return (
    <div class="widget-recent">
      {widgetSample().notes.map(([title, subtitle], index) => (
        <section key={title} class="widget-recent-card widget-preview-glass">
          <p class="widget-recent-title">
            <span class="widget-recent-mark" style={{ color: colors[index] }}>
              {kind === 'notes' ? <span class="widget-preview-dot" /> : <Icon icon={chat} size={10} />}
            </span>
            <span dir="auto" class="widget-preview-line">
              {title}
            </span>
          </p>
          <p dir="auto" class="widget-recent-text widget-preview-muted">
            {subtitle}
          </p>
        </section>
      ))}
    </div>
  );
}
