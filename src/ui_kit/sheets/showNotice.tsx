import { texts } from '#l10n';
import { Button } from '../buttons/Button';
import type { IconShape } from '../marks/Icon';
import type { Navigator } from '../pages/Navigator';
import { CardActionSheetFrame } from './CardActionSheetFrame';

interface Notice {
  readonly icon: IconShape;
  readonly title: string;
  readonly message: string;
}

/** Tells the user something in a dialog; resolves when it is closed. */
export function showNotice(navigator: Navigator, notice: Notice): Promise<void> {
  return navigator.push((page) => {
    const close = <Button key="close" label={texts.value.gotIt} onPress={() => page.close()} />;
    return <CardActionSheetFrame {...notice} actions={[close]} />;
  }, 'dialog');
}
