// A script of the sample extension, as its service would deliver it.
{
  const { zintx } = window;
  zintx.setTitle("My details");
  zintx.setActionButton("Save", "save");
  Object.assign(window, { clientInfo: { isLoaded: true } });
}
