import { serveCalls } from '#platform';
import { makeSticker } from './makeSticker';
import { convertPicture, preparePicture } from './preparePicture';

export interface PictureServices {
  readonly pictures: {
    readonly prepare: typeof preparePicture;
    readonly convert: typeof convertPicture;
    readonly makeSticker: typeof makeSticker;
  };
}

serveCalls<PictureServices>(self, { pictures: { prepare: preparePicture, convert: convertPicture, makeSticker } });
