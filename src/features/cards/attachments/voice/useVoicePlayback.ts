import { useEffect, useMemo } from 'preact/hooks';
import { normalizeBlobHash } from '#features/cards/core';
import { transferFiles } from '#features/cards/sync';
import { allTexts } from '#l10n/later';
import type { FileStore } from '#platform';
import { showFloatingSnackBar } from '#ui_kit';
import { type Recording, VoicePlayback } from './VoicePlayback';

const messageMillis = 1500;

/** Plays a recording for as long as the component lives; `toggle` tells the user when that is impossible. */
export function useVoicePlayback(files: FileStore, recording: Recording) {
  const playback = useMemo(() => new VoicePlayback(files, recording), [files, recording.blobHash]);
  useEffect(() => () => playback.close(), [playback]);
  const toggle = async () => {
    const t = allTexts.value;
    const isHere = await playback.toggle().catch((error) => {
      console.warn('A recording cannot be played', error);
      showFloatingSnackBar(t.cannotPlayRecording, { duration: messageMillis });
      return true;
    });
    if (isHere) return;
    const hash = normalizeBlobHash(recording.blobHash);
    const fetch = transferFiles.peek();
    if (hash) void fetch?.([hash]);
    showFloatingSnackBar(hash && fetch ? t.downloadingFile : t.attachmentNotDownloaded, { duration: messageMillis });
  };
  return { playback, toggle };
}
