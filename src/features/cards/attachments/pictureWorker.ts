import { serveCalls } from '#platform';
import { preparePicture } from './preparePicture';

export interface PictureServices {
  readonly pictures: { readonly prepare: typeof preparePicture };
}

serveCalls<PictureServices>(self, { pictures: { prepare: preparePicture } });
