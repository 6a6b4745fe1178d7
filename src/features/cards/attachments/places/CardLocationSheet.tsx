import './CardLocationSheet.css';
import map from 'icon:ic:outline-map';
import position from 'icon:ic:outline-my-location';
import pin from 'icon:ic:round-place';
import type { CardLocationAttachment } from '#features/cards/core';
import { allTexts } from '#l10n/later';
import { Button, Icon, Sheet } from '#ui_kit';
import { type MapServices, openLocationInMaps } from './openLocationInMaps';
import { placeTexts } from './placeTexts';

/** Shows a place; from there it opens in a map app. */
export async function showLocationSheet(services: MapServices, place: CardLocationAttachment): Promise<void> {
  await services.navigator.push(
    (page) => (
      <CardLocationSheet
        place={place}
        onOpen={() => void openLocationInMaps(services, place)}
        onClose={() => page.close()}
      />
    ),
    'sheet',
  );
}

interface CardLocationSheetProps {
  readonly place: CardLocationAttachment;
  readonly onOpen: () => void;
  readonly onClose: () => void;
}

function CardLocationSheet({ place, onOpen, onClose }: CardLocationSheetProps) {
  const t = allTexts.value;
  const shown = placeTexts(place);
  return (
    <Sheet label={shown.title} onClose={onClose}>
      <div class="location-sheet">
        <div class="location-map" aria-hidden="true">
          <MapDrawing />
          <span class="location-pin">
            <Icon icon={pin} size={40} />
          </span>
        </div>
        <h2 dir="auto">{shown.title}</h2>
        {shown.where && (
          <p class="location-where" dir="auto">
            {shown.where}
          </p>
        )}
        {shown.position && (
          <p class="location-position">
            <Icon icon={position} size={14} />
            <bdi>{shown.position}</bdi>
          </p>
        )}
        <div class="location-actions">
          <Button look="plain" label={t.close} onPress={onClose} />
          <Button icon={map} label={t.locationOpenInMaps} onPress={onOpen} />
        </div>
      </div>
    </Sheet>
  );
}

/** Some streets, a park and a river: a real map would tell a server where the user's places are. */
function MapDrawing() {
  return (
    <svg viewBox="0 0 360 240" preserveAspectRatio="xMidYMid slice" role="presentation">
      <path class="location-park" d="M24 20h92l14 62-98 18zM236 142l92-14 10 76-84 10z" />
      <path class="location-river" d="M-10 190C70 150 110 236 190 196S300 96 370 78" />
      <path class="location-street" d="M-10 118 370 106M140-10l34 260M250-10l-18 260M-10 40l380-22M60-10 40 250" />
    </svg>
  );
}
