import './AppShellTabBar.css';
import scheduleOutline from 'icon:ic:outline-calendar-month';
import chatsOutline from 'icon:ic:outline-forum';
import settingsOutline from 'icon:ic:outline-settings';
import notesOutline from 'icon:ic:outline-sticky-note-2';
import schedule from 'icon:ic:round-calendar-month';
import chats from 'icon:ic:round-forum';
import settings from 'icon:ic:round-settings';
import notes from 'icon:ic:round-sticky-note-2';
import { texts } from '#l10n';
import { Icon, type IconShape, keyboardInset } from '#ui_kit';
import type { HomeShellState } from './HomeShellState';

/** The floating bar at the bottom. It leaves its place to the keyboard. */
export function AppShellTabBar({ state }: { readonly state: HomeShellState }) {
  if (keyboardInset.value > 0) return null;
  const t = texts.value;
  const isHome = state.selectedTab.value === 'cards';
  const isChatsMode = state.overview.isChatsMode.value;
  return (
    <nav class="tab-bar glass" data-first-frame data-lower-bar>
      <TabButton
        label={t.schedule}
        icons={[scheduleOutline, schedule]}
        isSelected={state.selectedTab.value === 'schedule'}
        onPress={() => state.selectTab('schedule')}
      />
      <div class="tab-bar-home">
        <TabButton
          label={t.notes}
          icons={[notesOutline, notes]}
          isSelected={isHome && !isChatsMode}
          onPress={() => state.selectCardsMode(false)}
        />
        <span class="tab-bar-divider" />
        <TabButton
          label={t.chat}
          icons={[chatsOutline, chats]}
          isSelected={isHome && isChatsMode}
          onPress={() => state.selectCardsMode(true)}
        />
      </div>
      <TabButton
        label={t.settingsLabel}
        icons={[settingsOutline, settings]}
        isSelected={state.selectedTab.value === 'settings'}
        onPress={() => state.selectTab('settings')}
      />
    </nav>
  );
}

interface TabButtonProps {
  readonly label: string;
  /** Unselected, then selected. */
  readonly icons: readonly [IconShape, IconShape];
  readonly isSelected: boolean;
  readonly onPress: () => void;
}

/** Only a tap that changes something is felt, so this is no `Pressable`. */
function TabButton({ label, icons, isSelected, onPress }: TabButtonProps) {
  return (
    <button
      type="button"
      class="tab-bar-button"
      aria-current={isSelected ? 'page' : undefined}
      aria-label={label}
      onClick={onPress}
    >
      <Icon icon={icons[isSelected ? 1 : 0]} />
      <span class="tab-bar-label">{label}</span>
    </button>
  );
}
