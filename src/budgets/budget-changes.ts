import type { Budget } from "./budgets";

/** A change of a budget that the server has not confirmed yet. The amount 0 stops the budget. */
interface Change {
  amount: number;
  /** What the customer has entered since. It waits for the reply, so that the last one counts. */
  correction?: number;
}

/** Sends the changes of budgets: one at a time for each, so that the last entered amount counts. */
export class BudgetChanges {
  private readonly changes = new Map<Budget, Change>();

  constructor(
    /** Resolves to whether the server has saved the amount. */
    private readonly send: (budget: Budget, amount: number) => Promise<boolean>,
    /** Called with the result of the last change of a budget. */
    private readonly onEnd: (budget: Budget, isSaved: boolean, isAllSent: boolean) => void,
  ) {}

  async save(budget: Budget, amount: number) {
    const { changes } = this;
    const earlier = changes.get(budget);
    if (earlier) {
      earlier.correction = amount;
      return;
    }
    const change: Change = { amount };
    changes.set(budget, change);
    const isSaved = await this.send(budget, amount);
    // The correction didn't wait.
    if (changes.get(budget) !== change) return;
    changes.delete(budget);
    if (change.correction === undefined) this.onEnd(budget, isSaved, changes.size === 0);
    else this.save(budget, change.correction);
  }

  /** Sends the corrections without waiting for the replies before them. */
  sendCorrections() {
    for (const [budget, { amount, correction }] of [...this.changes]) {
      if (correction === undefined) continue;
      this.changes.delete(budget);
      setActive(budget, amount);
      this.save(budget, correction);
    }
  }
}

/** The server has this amount of the budget, or gets it before anything else. */
export function setActive(budget: Budget, amount: number) {
  budget.budgetActivation = budget.isBudgeted = amount > 0;
}
