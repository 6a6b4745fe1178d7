import { HomeWidgetSyncService } from '#features/home_widgets';
import { WebLifecycle, WebWidgetStore } from '#platform';
import type { ServiceLocator } from './ServiceLocator';

/** Gives the function that ends it. */
export function startHomeWidgets(services: ServiceLocator): () => void {
  return createSyncService(services).start();
}

/** Brings what was ticked on widgets into the cards. */
export function applyWidgetTicks(services: ServiceLocator): Promise<void> {
  return createSyncService(services).applyPendingToggles();
}

function createSyncService(services: ServiceLocator): HomeWidgetSyncService {
  const { widgetFeed: feed } = services;
  return new HomeWidgetSyncService({ ...services, feed, store: new WebWidgetStore(), lifecycle: new WebLifecycle() });
}
