import './CountdownWidgetPreview.css';
import { allTexts } from '#l10n/later';
import type { WidgetSize } from './WidgetPreviewFrame';
import { widgetSample } from './WidgetSample';

const times = [
  { days: 3, time: '12:34:56' },
  { days: 7, time: '05:21:07' },
  { days: 14, time: '22:05:30' },
  { days: 35, time: '01:00:00' },
];
const counts = { small: 1, medium: 2, large: 4 };

export function CountdownWidgetPreview({ size }: { readonly size: WidgetSize }) {
  const { countdownTitle, daysUnit } = allTexts.value;
  const { countdowns } = widgetSample();
  const rows = times.slice(0, counts[size]).map(({ days, time }, index) => {
    const [title, when] = countdowns[index] ?? [];
    return (
      <div key={time} class={`widget-countdown ${size === 'small' ? '' : 'widget-preview-glass'}`}>
        <div class="widget-countdown-time widget-preview-muted">
          <p class="widget-countdown-days">
            <b>{days}</b> {daysUnit}
          </p>
          <p class="widget-countdown-clock">{time}</p>
        </div>
        <div class="widget-countdown-event">
          <p dir="auto" class="widget-countdown-title widget-preview-line">
            {title}
          </p>
          <p dir="auto" class="widget-countdown-when widget-preview-muted widget-preview-line">
            {when}
          </p>
        </div>
      </div>
    );
  });
  return (
    <>
      <p class="widget-preview-heading widget-preview-line">{countdownTitle}</p>
      {rows}
    </>
  );
}
