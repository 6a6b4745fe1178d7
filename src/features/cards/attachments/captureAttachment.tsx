import { prepareOnce } from '#ui_kit';
import type { AttachmentServices } from './AttachmentServices';
import { type AttachmentTarget, addAttachments } from './addAttachments';
import type { CameraServices } from './CameraCapturePage';
import type { Capture } from './CameraCaptureState';
import { pauseAllMediaPlayback } from './mediaPlayback';

/** Opens the camera and adds what the user takes with it. */
export async function captureAttachment(
  services: AttachmentServices & CameraServices,
  target: () => AttachmentTarget,
): Promise<void> {
  const prepared = await prepareOnce(() => import('./CameraCapturePage'));
  if (!prepared) return;
  const { CameraCapturePage } = prepared;
  pauseAllMediaPlayback();
  const capture = await services.navigator.push<Capture>((page) => (
    <CameraCapturePage services={services} page={page} />
  ));
  if (!capture) return;
  const { kind, content, ...options } = capture;
  await addAttachments(services, target(), [new File([content], kind, { type: content.type })], { kind, ...options });
}
