import { serveCalls } from '#platform';
import { convertPicture, preparePicture } from './preparePicture';

export interface PictureServices {
  readonly pictures: { readonly prepare: typeof preparePicture; readonly convert: typeof convertPicture };
}

serveCalls<PictureServices>(self, { pictures: { prepare: preparePicture, convert: convertPicture } });
