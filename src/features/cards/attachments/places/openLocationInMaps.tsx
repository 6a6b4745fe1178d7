import type { CardLocationAttachment } from '#features/cards/core';
import { allTexts } from '#l10n/later';
import type { UrlLauncher } from '#platform';
import { GroupedCard, type Navigator, SettingsRow, Sheet, showFloatingSnackBar } from '#ui_kit';
import { mapLinks, mapPoint } from './mapLinks';

export interface MapServices {
  readonly navigator: Navigator;
  readonly urlLauncher: UrlLauncher;
}

/** Lets the user choose a map app and shows the place there. */
export async function openLocationInMaps(
  { navigator, urlLauncher }: MapServices,
  place: CardLocationAttachment,
): Promise<void> {
  const t = allTexts.value;
  const point = mapPoint(place);
  if (!point) return showFloatingSnackBar(t.locationUnavailable, { duration: 1000 });
  const apps = [
    [t.mapAppAmap, mapLinks.amap(point)],
    [t.mapAppBaidu, mapLinks.baidu(point)],
    [t.mapAppTencent, mapLinks.tencent(point)],
    [t.mapAppGoogle, urlLauncher.knowsGeo ? mapLinks.geo(point) : mapLinks.google(point)],
  ] as const;
  const link = await navigator.push<string>(
    (page) => (
      <Sheet title={t.mapAppSelectTitle} onClose={() => page.close()}>
        <GroupedCard>
          {apps.map(([name, address]) => (
            <SettingsRow key={name} title={name} hasChevron={false} onPress={() => page.close(address)} />
          ))}
        </GroupedCard>
      </Sheet>
    ),
    'sheet',
  );
  if (link && !(await urlLauncher.openInApp(link))) showFloatingSnackBar(t.mapAppNotDetected, { duration: 1000 });
}
