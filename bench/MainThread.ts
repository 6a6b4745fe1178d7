import type { CDPSession } from '@playwright/test';

interface TraceEvent {
  readonly name: string;
  readonly ph: string;
  readonly pid: number;
  readonly tid: number;
  /** Microseconds, as the others. */
  readonly ts: number;
  readonly dur?: number;
  /** What the processor worked for it. */
  readonly tdur?: number;
  readonly args?: { readonly name?: string; readonly data?: { readonly type?: string } };
}

/**
 * What a page's main thread did during a part of the bench, in milliseconds of the processor. Unlike those of the clock,
 * they hardly depend on what else the machine does.
 */
export class MainThread {
  private constructor(private readonly events: readonly Required<TraceEvent>[]) {}

  static async watch(devTools: CDPSession, work: () => Promise<unknown>): Promise<MainThread> {
    const events: TraceEvent[] = [];
    devTools.on('Tracing.dataCollected', ({ value }) => void events.push(...(value as unknown as TraceEvent[])));
    const includedCategories = ['toplevel', 'devtools.timeline', 'disabled-by-default-devtools.timeline'];
    await devTools.send('Tracing.start', { transferMode: 'ReportEvents', traceConfig: { includedCategories } });
    await work();
    const isComplete = new Promise<unknown>((resolve) => devTools.once('Tracing.tracingComplete', resolve));
    await devTools.send('Tracing.end');
    await isComplete;
    const threadOf = ({ pid, tid }: TraceEvent) => `${pid}/${tid}`;
    const main = new Set(events.filter((event) => event.args?.name === 'CrRendererMain').map(threadOf));
    const isWork = (event: TraceEvent): event is Required<TraceEvent> => {
      return event.ph === 'X' && event.dur !== undefined && event.tdur !== undefined && main.has(threadOf(event));
    };
    return new MainThread(events.filter(isWork).sort((a, b) => a.ts - b.ts));
  }

  /** The longest that the page could do nothing else. */
  get longestTask(): number {
    return Math.max(0, ...this.tasks.map((task) => task.tdur / 1000));
  }

  /** For each event of this type, the work from its start until the next frame is handed over. */
  untilFrame(type: string): readonly number[] {
    const { tasks } = this;
    const starts = this.events.filter((event) => event.name === 'EventDispatch' && event.args.data?.type === type);
    return starts.map(({ ts }) => {
      const frame = this.events.find((event) => event.name === 'Commit' && event.ts > ts);
      if (!frame) return Number.NaN;
      const between = tasks.filter((task) => task.ts + task.dur > ts && task.ts <= frame.ts);
      return between.reduce((sum, task) => sum + task.tdur / 1000, 0);
    });
  }

  /** Without those in which the bench itself asks the page something. */
  private get tasks(): readonly Required<TraceEvent>[] {
    const questions = this.events.filter((event) => JSON.stringify(event.args).includes('DevToolsSession'));
    return this.events.filter((task) => {
      const contains = ({ ts }: TraceEvent) => ts >= task.ts && ts < task.ts + task.dur;
      return task.name === 'ThreadControllerImpl::RunTask' && !questions.some(contains);
    });
  }
}
