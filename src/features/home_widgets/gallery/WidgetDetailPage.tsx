import './WidgetDetailPage.css';
import close from 'icon:ic:round-close';
import { useSignal } from '@preact/signals';
import { allTexts } from '#l10n/later';
import { IconButton, type OpenPage, Pressable } from '#ui_kit';
import { AddWidgetHelpSheet } from './AddWidgetHelpSheet';
import type { WidgetGalleryServices } from './WidgetGalleryPage';
import { WidgetPreviewFrame } from './WidgetPreviewFrame';
import { widgetGalleryEntries } from './widgetGalleryEntries';

interface WidgetDetailPageProps {
  readonly services: WidgetGalleryServices;
  /** Of the widget in the gallery, which stays in sight behind. */
  readonly place: number;
  readonly page: OpenPage;
}

/** One widget in each of its sizes, beside each other. */
export function WidgetDetailPage({ services, place, page }: WidgetDetailPageProps) {
  const t = allTexts.value;
  const shown = useSignal(0);
  const entry = widgetGalleryEntries()[place];
  if (!entry) return null;
  const { title, description, sizes, render } = entry;
  const openHelp = () => {
    const { hasHomeScreenWidgets } = services.widgetStore;
    const { navigator } = services;
    void navigator.push(
      (sheet) => <AddWidgetHelpSheet isPossible={hasHomeScreenWidgets} onClose={() => sheet.close()} />,
      'sheet',
    );
  };
  return (
    <div class="widget-detail" role="dialog" aria-modal="true" aria-label={title}>
      <button
        type="button"
        class="widget-detail-backdrop"
        tabIndex={-1}
        aria-hidden="true"
        onClick={() => page.close()}
      />
      <IconButton class="widget-detail-close" icon={close} iconSize={20} label={t.close} onPress={() => page.close()} />
      <div
        class="widget-detail-sizes"
        tabIndex={sizes.length > 1 ? 0 : -1}
        onScroll={({ currentTarget: { scrollLeft, offsetWidth } }) => {
          shown.value = Math.round(Math.abs(scrollLeft) / offsetWidth);
        }}
      >
        {sizes.map((size) => (
          <div key={size} class="widget-detail-size">
            <button
              type="button"
              class="widget-detail-beside"
              tabIndex={-1}
              aria-hidden="true"
              onClick={() => page.close()}
            />
            <WidgetPreviewFrame size={size}>{render(size)}</WidgetPreviewFrame>
          </div>
        ))}
      </div>
      {sizes.length > 1 && (
        <div class="widget-detail-dots">
          {sizes.map((size, index) => (
            <span key={size} data-shown={index === shown.value} />
          ))}
        </div>
      )}
      <div class="widget-detail-texts">
        <h2>{title}</h2>
        <p>{description}</p>
        <Pressable class="widget-detail-help" onPress={openHelp}>
          {t.howToAddToHomeScreen}
        </Pressable>
      </div>
    </div>
  );
}
