/**
 * How much all expressions together may use until the page can answer the customer again. A story is drawn without a
 * pause, so its texts share the limit, however small the part of each is.
 */
export class SharedLimit {
  private used = 0;

  constructor(private readonly most: number) {}

  allows(amount: number) {
    return this.used + amount <= this.most;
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
