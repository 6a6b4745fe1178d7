import add from 'icon:ic:round-add';
import more from 'icon:ic:round-more-horiz';
import search from 'icon:ic:round-search';
import { Button, IconButton } from '#ui_kit';
import type { Examples } from './gallery';

const act = () => undefined;

export const buttonExamples: Examples = {
  Buttons: () => (
    <div class="gallery-line">
      <Button label="Save" onPress={act} />
      <Button label="Cancel" look="tinted" onPress={act} />
      <Button label="Later" look="plain" onPress={act} />
      <Button label="Delete" isDestructive onPress={act} />
      <Button label="Delete" look="tinted" isDestructive onPress={act} />
      <Button label="Off" isDisabled onPress={act} />
    </div>
  ),
  Wide: () => <Button label="New reminder" icon={add} isWide onPress={act} />,
  'Icon buttons': () => (
    <div class="gallery-line">
      <IconButton icon={search} label="Search" onPress={act} />
      <IconButton icon={more} label="More" look="tinted" onPress={act} />
      <IconButton icon={add} label="Add" look="filled" onPress={act} />
      <IconButton icon={add} label="Add" disabled onPress={act} />
    </div>
  ),
};
