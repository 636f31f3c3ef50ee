/**
 * A limit for all expressions that run before the page can react to the customer again. A story is drawn without a
 * pause, so many cheap expressions can also block the page.
 */
export class SharedLimit {
  private used = 0;

  constructor(private readonly max: number) {}

  allows(amount: number) {
    return this.used + amount <= this.max;
  }

  use(amount: number) {
    if (this.used === 0) {
      setTimeout(() => {
        this.used = 0;
      });
    }
    this.used += amount;
  }
}
