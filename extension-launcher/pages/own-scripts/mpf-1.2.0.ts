const { $, launch } = window;

launch.initHook(() => {
  $.mobile.back = () => {
    const previous = $.mobile.urlHistory.getPrev();
    if (previous) location.href = `${location.pathname}#${previous.url}`;
  };
});
