import { useSignal } from '@preact/signals';
import type { ComponentChild } from 'preact';
import { useLayoutEffect, useMemo, useRef } from 'preact/hooks';
import type { CardThread, OverviewView } from '#features/cards/core';
import { animateOnce, hapticImpactIfEnabled, nextPaint } from '#ui_kit';
import type { ListGestures, Point, RowDrag } from '#ui_kit/lists';
import type { BoardMeasures } from '../board/boardMeasures';
import { layoutTiles } from '../board/layoutTiles';
import { type LiftedTile, TileBoard } from '../board/TileBoard';
import { stepTile, TileDrag } from '../board/TileDrag';
import type { CardsOverviewState } from '../state/CardsOverviewState';
import { cardActionGestures } from './cardActionGestures';

interface CardBoardProps {
  readonly state: CardsOverviewState;
  readonly view: OverviewView;
  readonly measures: BoardMeasures;
  readonly label: string;
  readonly threads: readonly CardThread[];
  readonly renderTile: (thread: CardThread) => ComponentChild;
}

interface CarriedTile extends LiftedTile {
  /** Where the finger took hold of it. */
  readonly start: Point;
  /** -1 where the columns run from right to left. */
  readonly xSign: number;
}

/** The cards of one section at their places, each of which the user can hold and carry elsewhere. */
export function CardBoard({ state, view, measures, label, threads, renderTile }: CardBoardProps) {
  const drag = useMemo(() => new TileDrag(), []);
  const lifted = useSignal<CarriedTile | null>(null);
  const dropped = useRef<{ readonly row: HTMLElement; readonly from: DOMRect } | null>(null);

  const arrangement = drag.arrangement.value;
  const columns = arrangement?.columns ?? (view === 'masonry' ? state.columns.value : null);
  const sizesRevision = state.sizes.revision.value;
  // Scrolling draws other tiles, but leaves all in their places.
  const { ids, layout } = useMemo(() => {
    const present = new Set(threads.map((thread) => thread.id));
    const ids = arrangement ? arrangement.ids.filter((id) => present.has(id)) : [...present];
    const heightOf = (id: string) => state.sizes.heightOf(view, id);
    return { ids, layout: layoutTiles(ids, measures, heightOf, (id) => columns?.get(id)) };
  }, [threads, arrangement, columns, sizesRevision, state, view, measures]);

  const lastThreads = useRef(threads);
  const isSliding = arrangement !== null || threads !== lastThreads.current;
  lastThreads.current = threads;

  const putDown = ({ row }: RowDrag) => {
    dropped.current = { row, from: row.getBoundingClientRect() };
    lifted.value = null;
    row.style.translate = '';
  };
  const gestures: ListGestures = {
    ...cardActionGestures(state, view),
    onHoldStart: () => {
      state.closeSwipeActions();
      if (!state.selection.isOn.value) hapticImpactIfEnabled();
    },
    onHold: (id) => state.selection.toggle(id),
    findStep: (id, step) => {
      const stepped = stepTile(id, ids, layout, step, measures);
      if (!stepped) return null;
      const take = () => void state.arrange(view, stepped);
      return { place: stepped.ids.indexOf(id) + 1, total: ids.length, take };
    },
    onDragStart: async ({ id, row, pointer, moved }) => {
      if (!layout.places.has(id)) return;
      const start = { x: pointer.x - moved.x, y: pointer.y - moved.y };
      lifted.value = { id, box: boxAtRest(row), start, xSign: getComputedStyle(row).direction === 'rtl' ? -1 : 1 };
      const isLifted = () => lifted.value?.id === id;
      // The finger waits for its own card only; then come the places of all others, then the marks on them.
      await nextPaint();
      if (isLifted()) drag.start(id, ids, layout, measures, row.offsetWidth);
      await nextPaint();
      if (isLifted()) state.selection.start(id);
    },
    onDragMove: ({ row, pointer, moved }) => {
      if (!lifted.value) return;
      const { start, xSign } = lifted.value;
      row.style.translate = `${pointer.x - start.x}px ${pointer.y - start.y}px`;
      const way = { x: moved.x * xSign, y: moved.y };
      void nextPaint().then(() => drag.moveTo(way)); // The others make room a frame later.
    },
    onDrop: async (carried) => {
      putDown(carried);
      await nextPaint(); // The card lands first; the whole list takes over the new order after that.
      const arranged = drag.drop();
      if (!arranged) return;
      void state.arrange(view, arranged);
      await nextPaint(); // Then the marks on all others go.
      state.selection.exit();
    },
    onDragCancel: (carried) => {
      putDown(carried);
      drag.cancel();
    },
  };

  // The dropped tile has its new place now and glides there from the finger.
  useLayoutEffect(() => {
    if (!dropped.current) return;
    const { row, from } = dropped.current;
    dropped.current = null;
    row.style.transition = 'none';
    const to = row.getBoundingClientRect();
    row.style.transition = '';
    animateOnce(row, { translate: [`${from.x - to.x}px ${from.y - to.y}px`, '0 0'], zIndex: [2, 2] }, 200);
  });

  return (
    <TileBoard
      view={view}
      measures={measures}
      sizes={state.sizes}
      layout={layout}
      label={label}
      threads={threads}
      gestures={gestures}
      lifted={lifted.value}
      isSliding={isSliding}
      isBusy={state.list.isTakingIn}
      renderTile={renderTile}
    />
  );
}

/** Without the little that a held card has grown by. */
function boxAtRest(row: HTMLElement): LiftedTile['box'] {
  const { left, top, width, height } = row.getBoundingClientRect();
  const { offsetWidth, offsetHeight } = row;
  return { left: left + (width - offsetWidth) / 2, top: top + (height - offsetHeight) / 2, width: offsetWidth };
}
