import { errorText } from '#platform';
import { showTransientMessage } from './SnackBar';

/** Opens or makes one thing at a time: a second tap, before the first thing is there, does nothing. */
export class OneAtATime {
  private isBusy = false;

  /** Undefined when something else was under way, or when it failed; the user has read why then. */
  async run<Result>(work: () => Promise<Result>): Promise<Result | undefined> {
    if (this.isBusy) return undefined;
    this.isBusy = true;
    try {
      return await work();
    } catch (error) {
      showTransientMessage(errorText(error));
      return undefined;
    } finally {
      this.isBusy = false;
    }
  }
}
