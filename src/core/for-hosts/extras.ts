/** Functions and classes only for the scripts of hosts. The library itself does not use them. */

/** A function that calls a method on a given object. */
export const bind =
  <Arguments extends unknown[], Result>(scope: unknown, method: (...args: Arguments) => Result) =>
  (...args: Arguments) =>
    method.apply(scope, args);

/** A function with its arguments, to be called later. */
export class Callback {
  constructor(
    readonly f: (...args: unknown[]) => unknown,
    readonly parameters: unknown[],
  ) {}

  invoke() {
    this.f(...this.parameters);
  }
}

export const versions = {
  getQuorvCoreVersion: () => "2020.story-client.4.0.14",
  getQuorvSolutionVersion: () => "2020.4.0.story-client-zev.1.5.0.5",
};

/** The base class for a host's own analytics. */
export class WebAnalytics {
  reportWidgetActive(_options: object) {}
  reportWidgetLoaded(_options: object) {}
  reportOverlayLoaded(_options: object) {}
  reportRatingsSent(_options: object) {}
}
