/** Posts the launch context to the extension service, whose reply replaces this page. */
function launch(address: string, xml: string) {
  const form = document.querySelector<HTMLFormElement>("#zintxForm");
  const field = document.querySelector<HTMLInputElement>("#zintxBody");
  if (!form || !field) return;
  form.action = address;
  // The field holds the customer's session id, so only the address is logged.
  console.log(`zintxForm.action: ${address}`);
  field.value = xml;
  form.submit();
}

// The client in the host app calls `launch.launch` in every launch page.
Object.assign(window, { zintx: { ready: true }, launch: Object.assign(launch, { launch }) });
