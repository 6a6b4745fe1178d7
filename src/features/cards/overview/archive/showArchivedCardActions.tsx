/*
 * Opens a sheet with two rows and waits for it to close; the pressed row hands its choice to
 * page.close, and that is what the push resolves to. The card is changed after the sheet has gone,
 * through the actions of the overview state.
 */
import trash from 'icon:ic:baseline-delete-outline';
import unarchive from 'icon:ic:outline-unarchive';
import { type CardThread, isShownAmong } from '#features/cards/core';
import { texts } from '#l10n';
import { GroupedCard, hideSnackBar, SettingsRow, Sheet } from '#ui_kit';
import type { CardsOverviewState } from '../state/CardsOverviewState';

/** Offers to take a card out of the archive: back to the others, or into the trash. */
export async function showArchivedCardActions(
  { services, actions }: CardsOverviewState,
  thread: CardThread,
  name: string,
): Promise<void> {
  hideSnackBar(); // It would lie on the actions.
  const t = texts.value;
  const choice = await services.navigator.push<'restore' | 'delete'>((page) => {
    return (
      <Sheet title={name} onClose={() => page.close()}>
        <GroupedCard>
          <SettingsRow
            icon={unarchive}
            title={t.restoreToNotes}
            hasChevron={false}
            onPress={() => page.close('restore')}
          />
          <SettingsRow
            icon={trash}
            title={t.commonDelete}
            isDestructive
            hasChevron={false}
            onPress={() => page.close('delete')}
          />
        </GroupedCard>
      </Sheet>
    );
  }, 'sheet');
  // Closing the sheet by itself passes no choice, so neither condition holds and the card stays
  // archived.
  if (choice === 'restore') await actions.unarchive(thread);
  // The second argument is worked out after the choice, from the card as it is by then.
  if (choice === 'delete') await actions.trashOne(thread, !isShownAmong('notes', thread));
}
