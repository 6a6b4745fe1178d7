import save from 'icon:ic:outline-file-download';
import share from 'icon:ic:outline-ios-share';
import map from 'icon:ic:outline-map';
import locate from 'icon:ic:outline-my-location';
import open from 'icon:ic:outline-open-in-new';
import trash from 'icon:ic:round-delete-outline';
import quote from 'icon:ic:round-format-quote';
import type { CardMessage } from '#features/cards/core';
import { allTexts } from '#l10n/later';
import { GroupedCard, hapticImpactIfEnabled, type IconShape, SettingsRow, Sheet } from '#ui_kit';
import type { AttachmentItemActions } from '../file_preview/AttachmentItemActions';
import type { AttachmentViewServices } from '../file_preview/AttachmentViewServices';
import { openFileAttachmentPreview } from '../file_preview/openFileAttachmentPreview';
import { mapPoint, placeAsText } from '../places/mapLinks';
import { openLocationInMaps } from '../places/openLocationInMaps';
import { saveAttachment } from '../sharing/saveAttachment';
import { shareAttachment } from '../sharing/shareAttachment';
import { shareContent } from '../sharing/shareContent';
import { pauseAllMediaPlayback } from '../voice/mediaPlayback';

interface AttachmentAction {
  readonly icon: IconShape;
  readonly label: string;
  /** For where there is little room. */
  readonly shortLabel?: string;
  readonly isDestructive?: boolean;
  readonly run: () => unknown;
}

/**
 * Offers what can be done with the attachment of an item. What concerns its place is not done yet but given back, so
 * that whatever lies over that place can close first.
 */
export async function showAttachmentActions(
  services: AttachmentViewServices,
  item: CardMessage,
  place: AttachmentItemActions,
): Promise<(() => unknown) | undefined> {
  const t = allTexts.value;
  const { locate: lead, quote: cite, remove } = place;
  const ofFile = attachmentActions(services, item, place);
  const actions: readonly AttachmentAction[] = [
    ...ofFile,
    ...(lead ? [{ icon: locate, label: t.locateOriginalContent, run: () => lead(item) }] : []),
    ...(cite ? [{ icon: quote, label: t.messageQuote, run: () => cite(item) }] : []),
    ...(remove ? [{ icon: trash, label: t.commonDelete, isDestructive: true, run: () => remove(item) }] : []),
  ];
  if (actions.length === 0) return undefined;
  pauseAllMediaPlayback();
  hapticImpactIfEnabled();
  const chosen = await services.navigator.push<AttachmentAction>((page) => {
    return (
      <Sheet label={t.moreActions} onClose={() => page.close()}>
        <GroupedCard>
          {actions.map((action) => (
            <SettingsRow
              key={action.label}
              icon={action.icon}
              title={action.label}
              isDestructive={action.isDestructive ?? false}
              hasChevron={false}
              onPress={() => page.close(action)}
            />
          ))}
        </GroupedCard>
      </Sheet>
    );
  }, 'sheet');
  if (!chosen || !ofFile.includes(chosen)) return chosen?.run;
  await chosen.run();
  return undefined;
}

/** What can be done with the file itself, in every place alike. */
export function attachmentActions(
  services: AttachmentViewServices,
  item: CardMessage,
  place: AttachmentItemActions,
): readonly AttachmentAction[] {
  const t = allTexts.value;
  const { attachment } = item;
  if (!attachment || attachment.type === 'link') return [];
  if (attachment.type === 'location') {
    const text = placeAsText(attachment);
    return [
      ...(mapPoint(attachment)
        ? [{ icon: map, label: t.locationOpenInMaps, run: () => openLocationInMaps(services, attachment) }]
        : []),
      ...(text ? [{ icon: share, label: t.commonShare, run: () => shareContent(services.share, { text }) }] : []),
    ];
  }
  const saving = { icon: save, run: () => saveAttachment(services, attachment) };
  const sharing = { icon: share, run: () => shareAttachment(services, attachment) };
  if (attachment.type === 'voice') return [{ ...sharing, label: t.shareVoice, shortLabel: t.commonShare }];
  if (attachment.type !== 'file')
    return [
      { ...saving, label: t.commonSave },
      { ...sharing, label: t.commonShare },
    ];
  return [
    { icon: open, label: t.openFile, run: () => openFileAttachmentPreview(services, item, place) },
    { ...saving, label: t.saveToFiles, shortLabel: t.commonSave },
    { ...sharing, label: t.commonShare },
  ];
}
