/** One line of the bench. */
export interface Figure {
  readonly name: string;
  readonly unit: 'ms' | 'KB' | 'B' | '';
  readonly value: number;
  /** What the same machine needs for the least that could do the job, measured in the same run. */
  readonly floor?: number;
  readonly bar: string;
}

export function formatFigure({ name, unit, value, floor, bar }: Figure): string {
  const cells = [name.padEnd(52), `${Math.round(value)} ${unit}`.padStart(8)];
  if (floor !== undefined)
    cells.push(`floor ${Math.round(floor)} ${unit}`.padStart(14), `× ${(value / floor).toFixed(2)}`);
  return `${cells.join('  ')}  (bar: ${bar})`;
}

/** The middle one of several measurements, taken by turns so that a busy moment of the machine meets both sides. */
export async function compare(
  times: number,
  measureValue: () => Promise<number>,
  measureFloor: () => Promise<number>,
): Promise<{ readonly value: number; readonly floor: number }> {
  const values: number[] = [];
  const floors: number[] = [];
  for (let time = 0; time < times; time += 1) {
    values.push(await measureValue());
    floors.push(await measureFloor());
  }
  return { value: middle(values), floor: middle(floors) };
}

export async function middleOf(times: number, measure: () => Promise<number>): Promise<number> {
  const values: number[] = [];
  for (let time = 0; time < times; time += 1) values.push(await measure());
  return middle(values);
}

function middle(numbers: readonly number[]): number {
  return numbers.toSorted((a, b) => a - b)[Math.floor(numbers.length / 2)] ?? Number.NaN;
}
