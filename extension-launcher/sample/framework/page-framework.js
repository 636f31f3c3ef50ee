// A small replacement of the host app's mobile page framework: it shows one page of a document at a time.
{
  const { $ } = /** @type {any} */ (window);

  const history = {
    /** @type {{ url: string, pageUrl: string }[]} */
    stack: [],
    activeIndex: -1,
    getPrev: () => history.stack[history.activeIndex - 1],
  };

  const pages = () => [...document.querySelectorAll("[data-role=page]")];

  /** @param {string} id */
  function show(id) {
    const known = history.stack.findIndex(({ pageUrl }) => pageUrl === id);
    if (known === -1) history.stack.splice(history.activeIndex + 1, Infinity, { url: id, pageUrl: id });
    history.activeIndex = known === -1 ? history.stack.length - 1 : known;
    for (const page of pages()) page.classList.toggle("active-page", page.id === id);
  }

  const showFirstPage = () => show(pages()[0]?.id ?? "");

  $.mobile = {
    hashListeningEnabled: true,
    urlHistory: history,
    navigate: { history },
    // With a fragment in the address, the framework waits until the fragment changes.
    initializePage: () => location.hash || showFirstPage(),
    /** @param {string} address */
    changePage(address) {
      if ($.mobile.hashListeningEnabled) location.hash = address;
      else show(address.slice(1));
    },
    back() {
      const previous = history.getPrev();
      if (previous) $.mobile.changePage(`#${previous.pageUrl}`);
    },
    /** @param {"show" | "hide"} action */
    loading: (action) => document.documentElement.classList.toggle("is-loading", action === "show"),
  };

  $.announce("mobileinit");
  document.addEventListener("DOMContentLoaded", showFirstPage);
  if ($.mobile.hashListeningEnabled) addEventListener("hashchange", () => show(location.hash.slice(1)));
  addEventListener("click", (event) => {
    const link = event.target instanceof Element ? event.target.closest('a[href^="#"]') : null;
    if (!link) return;
    event.preventDefault();
    $.mobile.changePage(link.getAttribute("href"));
  });
}
