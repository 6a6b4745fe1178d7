const collapseDistance = 18;
const expandDistance = 20;
/** So long the calendar moves; a pull during that time is part of the one before. */
const foldMillis = 188;

interface PullRules {
  /** Where the finger is, the month may fold into a week. */
  readonly mayCollapse: boolean;
  readonly mayExpand: boolean;
}

/** Pulling down unfolds the month, pushing up folds it into a week; once for each touch. */
export class PullToggle {
  /** How far the pull has come, in the direction that it would change. */
  distance = 0;
  private isDone = false;
  private changedAt = Number.NEGATIVE_INFINITY;

  /** For a touch that begins or ends. */
  reset(): void {
    this.distance = 0;
    this.isDone = false;
  }

  /** Takes in some more pixels downwards. True when the calendar has to change now. */
  pull(down: number, isWeek: boolean, { mayCollapse, mayExpand }: PullRules, time: number): boolean {
    if (this.isDone || time - this.changedAt < foldMillis) return false;
    const step = isWeek ? down : -down;
    const isAllowed = isWeek ? mayExpand : mayCollapse;
    this.distance = isAllowed && step >= 0 ? this.distance + step : 0;
    if (this.distance < (isWeek ? expandDistance : collapseDistance)) return false;
    this.distance = 0;
    this.isDone = true;
    this.changedAt = time;
    return true;
  }
}
