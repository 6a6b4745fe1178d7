import './WidgetGalleryPage.css';
import moreSizes from 'icon:ic:round-swap-horiz';
import { allTexts } from '#l10n/later';
import type { WidgetStore } from '#platform';
import { GroupedPageScaffold, Icon, type Navigator, Pressable, SettingsNote } from '#ui_kit';
import { WidgetDetailPage } from './WidgetDetailPage';
import { WidgetPreviewFrame } from './WidgetPreviewFrame';
import { type WidgetGalleryEntry, widgetGalleryEntries } from './widgetGalleryEntries';

export interface WidgetGalleryServices {
  readonly navigator: Navigator;
  readonly widgetStore: WidgetStore;
}

/** Shows what the app can bring to the home screen, with the same sample notes for everyone. */
export function WidgetGalleryPage({ services }: { readonly services: WidgetGalleryServices }) {
  const { navigator, widgetStore } = services;
  const t = allTexts.value;
  const open = (place: number) => {
    void navigator.push((page) => <WidgetDetailPage services={services} place={place} page={page} />, 'dialog');
  };
  return (
    <GroupedPageScaffold title={t.widgetsHomeScreenTitle} onBack={() => navigator.back()}>
      {!widgetStore.hasHomeScreenWidgets && <SettingsNote text={t.widgetsUnavailable} />}
      <div class="widget-gallery">
        {widgetGalleryEntries().map((entry, place) => (
          <WidgetGalleryTile key={place} entry={entry} onPress={() => open(place)} />
        ))}
      </div>
    </GroupedPageScaffold>
  );
}

interface WidgetGalleryTileProps {
  readonly entry: WidgetGalleryEntry;
  readonly onPress: () => void;
}

function WidgetGalleryTile({ entry: { title, sizes, render }, onPress }: WidgetGalleryTileProps) {
  const [size] = sizes;
  return (
    <Pressable class="widget-gallery-tile" data-size={size} onPress={onPress}>
      <span class="widget-gallery-preview">
        <WidgetPreviewFrame size={size}>{render(size)}</WidgetPreviewFrame>
      </span>
      <span class="widget-gallery-caption">
        <span>{title}</span>
        {sizes.length > 1 && <Icon icon={moreSizes} size={13} />}
      </span>
    </Pressable>
  );
}
