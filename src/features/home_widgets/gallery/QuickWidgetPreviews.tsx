import './QuickWidgetPreviews.css';
import chat from 'icon:ic:round-chat-bubble';
import check from 'icon:ic:round-check';
import note from 'icon:ic:round-edit-note';
import { allTexts } from '#l10n/later';
import { Icon } from '#ui_kit';
import { widgetSample } from './WidgetSample';

export function QuickCaptureWidgetPreview() {
  const [heading, text, button] = widgetSample().quickCapture;
  return (
    <>
      <p class="widget-capture-heading">{heading}</p>
      <p dir="auto" class="widget-capture-text widget-preview-muted">
        {text}
      </p>
      <span class="widget-capture-button widget-preview-capsule widget-preview-glass">{button}</span>
    </>
  );
}

export function WeeklyDoneWidgetPreview() {
  return (
    <>
      <p class="widget-weekly-header">
        <span class="widget-weekly-mark">
          <Icon icon={check} size={14} />
        </span>
        <span class="widget-weekly-name">{allTexts.value.doneThisWeek}</span>
      </p>
      <p class="widget-weekly-count">17</p>
      <p class="widget-weekly-unit widget-preview-muted">{widgetSample().todosDone}</p>
    </>
  );
}

export function QuickCreateWidgetPreview() {
  const { newNote, newChat } = widgetSample();
  const button = (icon: typeof note, label: string) => (
    <div class="widget-create-button widget-preview-glass">
      <Icon icon={icon} size={22} />
      <span class="widget-preview-line">{label}</span>
    </div>
  );
  return (
    <div class="widget-create">
      {button(note, newNote)}
      {button(chat, newChat)}
    </div>
  );
}
