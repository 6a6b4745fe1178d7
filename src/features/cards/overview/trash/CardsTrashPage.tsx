import emptyTrash from 'icon:ic:outline-delete-forever';
import trash from 'icon:ic:round-delete-outline';
import { useEffect } from 'preact/hooks';
import { texts } from '#l10n';
import { EmptyState, GroupedCard, GroupedPageScaffold, IconButton } from '#ui_kit';
import type { CardsTrashModel } from './CardsTrashModel';
import { openTrashedCard } from './openTrashedCard';
import { RecentlyDeletedRow } from './RecentlyDeletedRow';

interface CardsTrashPageProps {
  readonly model: CardsTrashModel;
  readonly onBack: () => void;
}

/** The deleted cards, each with the days that are left to restore it. */
export function CardsTrashPage({ model, onBack }: CardsTrashPageProps) {
  useEffect(() => model.follow(), [model]);
  const t = texts.value;
  const threads = model.threads.value;
  const { services } = model;
  return (
    <GroupedPageScaffold
      title={t.trash}
      onBack={onBack}
      isLoading={model.isLoading.value}
      action={
        threads.length > 0 && <IconButton icon={emptyTrash} label={t.emptyTrash} onPress={() => void model.empty()} />
      }
    >
      {threads.length > 0 ? (
        <GroupedCard>
          {threads.map((thread) => (
            <RecentlyDeletedRow
              key={thread.id}
              name={model.names.value.get(thread.id) ?? ''}
              deletedAt={thread.deletedAt}
              now={services.clock.now()}
              onPress={() => void openTrashedCard(services, thread)}
            />
          ))}
        </GroupedCard>
      ) : (
        <EmptyState icon={trash} title={t.trashIsEmpty} message={t.deletedNotesStayInTrash} />
      )}
    </GroupedPageScaffold>
  );
}
